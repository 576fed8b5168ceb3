namespace Arena;

public enum CharacterCondition { Normal, Frozen = 2, Dead = 4, Down = 6, Revive = 7 }
