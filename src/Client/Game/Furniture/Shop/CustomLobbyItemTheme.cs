namespace Client;

/// <summary>Theme of a prop.</summary>
public enum CustomLobbyItemTheme { Basic, Music, Gaming, Superhero, Sports, Devil }
