namespace Client;

/// <summary>What a thing of the map offers to who stands beside it.</summary>
public enum ButtonType { NONE = -1, USE, VENT, SABOTAGE, ADMIN, REPORT, KILL, EMERGENCY_MEETING, SECURITY_CAM, HIDE, COLLECTABLE, BUZZER }
