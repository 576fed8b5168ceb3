namespace Client;

/// <summary>The side to which a toy looks.</summary>
public enum ZombieFacingDirection { Left, Right }
