namespace JB_MiniTasks.DisableAlarm;

/// <summary>The bar is over it, is not, it is done, or it was tapped too early.</summary>
public enum AlarmLightState { Active, Inactive, Tapped, Disabled }
