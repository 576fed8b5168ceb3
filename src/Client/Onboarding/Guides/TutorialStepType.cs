namespace VelMora;

/// <summary>What a step is about, for those who write tours.</summary>
public enum TutorialStepType { Click, Highlight }
