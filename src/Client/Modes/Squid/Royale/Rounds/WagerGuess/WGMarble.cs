namespace SR_MiniTasks.WagerGuess;

/// <summary>A marble that one of the two can bet.</summary>
public sealed class WGMarble : Component;
