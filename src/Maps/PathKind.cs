namespace Maps;

/// <summary>How far a path leads: nowhere, as near as one can get, or to its end.</summary>
public enum PathKind { None, Partial, Complete }
