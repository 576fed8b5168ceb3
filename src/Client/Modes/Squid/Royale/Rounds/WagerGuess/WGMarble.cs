namespace SR_MiniTasks.WagerGuess;

/// <summary>A marble that the players can bet.</summary>
public sealed class WGMarble : Component;
