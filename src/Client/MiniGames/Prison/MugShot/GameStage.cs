namespace JB_MiniTasks.MugShot;

/// <summary>What the figure still lacks.</summary>
public enum GameStage { eHatStage, eSkinStage, eAccessoryStage }
