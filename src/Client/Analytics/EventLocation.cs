namespace Tarsel.Analytics;

/// <summary>Place in the game where an event happened.</summary>
public enum EventLocation
{
    Lobby_Screen, Inbox_Screen, Friends_Tab, Home_Screen, InApp_Notification, Push_Notification, Shared_Link, Game_Stat_Screen,
    Player_Profile_Screen, Role_Reveal, Game_End, Shop_Store, Gem_Store, Gold_Store, Lobby_Store,
}
