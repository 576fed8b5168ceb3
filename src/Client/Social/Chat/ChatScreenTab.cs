namespace Client;

/// <summary>With whom the player talks.</summary>
public enum ChatScreenTab { Global, Country, Friends, Clan }
