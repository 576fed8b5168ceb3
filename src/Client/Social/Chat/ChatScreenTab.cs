namespace Client;

/// <summary>Tabs of the chat in the menus.</summary>
public enum ChatScreenTab { Global, Country, Friends, Clan }
