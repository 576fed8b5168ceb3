namespace Client;

/// <summary>The leagues, from the lowest to the highest.</summary>
public enum TrophyLeague { Training, Warrior, Elite, Ace, Champions, Mythic, UltraStar, Immortals }
