/** The client of the report and parameter server. Silent so far. */
export const LMReport = {
  /** Asks for the remote parameters; they are applied whenever they come. */
  initParam(_done?: (status: number) => void): void {},
};
