namespace Client;

/// <summary>What a prop goes with.</summary>
public enum CustomLobbyItemTheme { Basic, Music, Gaming, Superhero, Sports, Devil }
