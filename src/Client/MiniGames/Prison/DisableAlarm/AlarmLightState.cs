namespace JB_MiniTasks.DisableAlarm;

/// <summary>States of an alarm light: ready to be tapped, waiting for the bar, done, or blocked after a tap at the wrong time.</summary>
public enum AlarmLightState { Active, Inactive, Tapped, Disabled }
