namespace JB_MiniTasks.MugShot;

/// <summary>The part of the outfit that the player has to choose.</summary>
public enum GameStage { eHatStage, eSkinStage, eAccessoryStage }
