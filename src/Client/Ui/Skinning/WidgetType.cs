namespace Client;

/// <summary>What a small button of the menus is for.</summary>
public enum WidgetType { None, Chat, Friends, Shop, MoreGems, Gems, Store, Coins, Social, PlayNow, Server, Settings, PlayerInfo }
