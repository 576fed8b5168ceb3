namespace QZ_MiniTasks.KnifeSort;

/// <summary>A loose thing, or the place that was made for it.</summary>
public enum MatchItemType { DraggableItem, FixedItem }
