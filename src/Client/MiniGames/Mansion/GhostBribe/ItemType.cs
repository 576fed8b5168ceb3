namespace QZ_MiniTasks.GhostBribe;

/// <summary>What a bag or jar takes.</summary>
public enum ItemType { ItemAType, ItemBType, ItemCType, ItemTypeAll }
