namespace QZ_MiniTasks.GhostBribe;

/// <summary>The kinds of items that a bag or jar can take.</summary>
public enum ItemType { ItemAType, ItemBType, ItemCType, ItemTypeAll }
