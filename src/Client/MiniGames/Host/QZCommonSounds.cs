namespace QZ_MiniTasks;

/// <summary>Sounds that all mini-games share.</summary>
public enum QZCommonSounds { eWrongInputClip, eItemPickUpClip, eItemPlaceClip, eTaskCompleteClip, eButtonPressClip }
