namespace QZ_MiniTasks.HellsGate;

/// <summary>The locations of the two gates that must be held at once.</summary>
public enum HGLocationId { H_L1, H_L2 }
