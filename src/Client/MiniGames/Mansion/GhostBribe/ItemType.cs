namespace QZ_MiniTasks.GhostBribe;

/// <summary>Kinds of items in the pile. A bag or jar takes only one kind. <c>ItemTypeAll</c> is unused.</summary>
public enum ItemType { ItemAType, ItemBType, ItemCType, ItemTypeAll }
