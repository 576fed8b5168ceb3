namespace Client;

/// <summary>The side that a toy looks to.</summary>
public enum ZombieFacingDirection { Left, Right }
