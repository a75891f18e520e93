import { startGame } from './game';

startGame().scenes.load('Launcher');
