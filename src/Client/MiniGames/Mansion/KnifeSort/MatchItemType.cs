namespace QZ_MiniTasks.KnifeSort;

/// <summary>Whether a <see cref="MatchItem"/> is a loose item or the place for one.</summary>
public enum MatchItemType { DraggableItem, FixedItem }
