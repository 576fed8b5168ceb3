namespace VelMora;

/// <summary>What a step is about. Only informs the authors of guided tours.</summary>
public enum TutorialStepType { Click, Highlight }
