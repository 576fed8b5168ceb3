namespace Rules;

/// <summary>The race through a maze, in seconds.</summary>
/// <param name="First">Until the maze opens for the first time.</param>
/// <param name="Countdown">From when it is announced until everybody stands at the start.</param>
/// <param name="Gates">Every program lets its gate down for so long before a race.</param>
/// <param name="Ejection">So long everybody sees who came in.</param>
/// <param name="BotPace">How fast bots run, as a share of what they could: a human must be able to beat them.</param>
/// <param name="WrongTurns">How many dead ends they look into.</param>
public sealed record MazeRules(double First, double Countdown, double Race, double Gates, double Ejection, double[] BotPace, int[] WrongTurns);
