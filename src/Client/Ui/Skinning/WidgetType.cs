namespace Client;

/// <summary>What a small button of the menus leads to.</summary>
public enum WidgetType { None, Chat, Friends, Shop, MoreGems, Gems, Store, Coins, Social, PlayNow, Server, Settings, PlayerInfo }
