namespace QZ.Core.Maps;

/// <summary>The layers of a decorated room; a layer's node carries exactly this name.</summary>
public enum MapTileType { None = 0, GhostBarrier = 99, Floor, FloorDecor, Wall, WallDecor, Prop, PropItems, Exterior, ExteriorDecor, Grass }
