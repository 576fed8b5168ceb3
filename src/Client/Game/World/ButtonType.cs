namespace Client;

/// <summary>What players can do in a match, mostly at an object on the map.</summary>
public enum ButtonType { NONE = -1, USE, VENT, SABOTAGE, ADMIN, REPORT, KILL, EMERGENCY_MEETING, SECURITY_CAM, HIDE, COLLECTABLE, BUZZER }
