namespace Arena;

/// <summary>
/// Whether a character can play, is knocked out (Dead), lies down until somebody helps (Down) or is being helped up (Revive). The missing numbers belong to
/// conditions that this game doesn't have.
/// </summary>
public enum CharacterCondition { Normal, Frozen = 2, Dead = 4, Down = 6, Revive = 7 }
