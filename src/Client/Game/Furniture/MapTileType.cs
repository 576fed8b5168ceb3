namespace QZ.Core.Maps;

/// <summary>The layers of a decorated room. The node of a layer has the same name.</summary>
public enum MapTileType { None = 0, GhostBarrier = 99, Floor, FloorDecor, Wall, WallDecor, Prop, PropItems, Exterior, ExteriorDecor, Grass }
