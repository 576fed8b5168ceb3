namespace Engine;

/// <summary>Urgency of a notification, with the values that desktops use.</summary>
public enum NoticeImportance : byte { Low, Default, High }
