namespace VelMora;

/// <summary>Where the value of a condition comes from.</summary>
public enum ConditionKeyType { Permission, LocalKey }
