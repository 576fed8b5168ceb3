namespace Engine;

/// <summary>How much a notice may disturb, as desktops count it.</summary>
public enum NoticeImportance : byte { Low, Default, High }
