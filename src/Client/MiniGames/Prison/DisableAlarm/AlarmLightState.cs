namespace JB_MiniTasks.DisableAlarm;

/// <summary>States of an alarm light: the moving bar is over it, the bar is elsewhere, the light is done, or it was tapped at the wrong time.</summary>
public enum AlarmLightState { Active, Inactive, Tapped, Disabled }
