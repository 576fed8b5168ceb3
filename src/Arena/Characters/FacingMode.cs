namespace Arena;

/// <summary>
/// What decides where a character looks. With <see cref="Both"/>, it looks where it aims or, while it doesn't aim, where it walks. With <see cref="None"/>,
/// it doesn't turn.
/// </summary>
public enum FacingMode { None, Movement, Weapon, Both }
