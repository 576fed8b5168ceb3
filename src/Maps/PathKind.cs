namespace Maps;

/// <summary>How far a path leads: nowhere, as close to the destination as possible, or all the way.</summary>
public enum PathKind { None, Partial, Complete }
