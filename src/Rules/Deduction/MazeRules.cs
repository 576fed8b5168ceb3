namespace Rules;

/// <summary>Rules of the race through a maze. Times are in seconds.</summary>
/// <param name="First">Time until the maze can be opened for the first time, or again if nobody took part in the announced race.</param>
/// <param name="Countdown">Time from the announcement until the players are moved to the start.</param>
/// <param name="Gates">Time at the start during which the gate is still shut.</param>
/// <param name="Ejection">Time for which everybody sees the result.</param>
/// <param name="BotPace">Least and greatest speed of bots, as a share of what they could run. Human players must be able to beat them.</param>
/// <param name="WrongTurns">Least and greatest number of detours that a bot makes.</param>
public sealed record MazeRules(double First, double Countdown, double Race, double Gates, double Ejection, double[] BotPace, int[] WrongTurns);
