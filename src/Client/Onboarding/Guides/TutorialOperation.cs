namespace VelMora;

/// <summary>How conditions are joined.</summary>
public enum TutorialOperation { And, Or, Not }
