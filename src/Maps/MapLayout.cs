namespace Maps;

/// <summary>One map as client and server see it: its solid things, spots and areas.</summary>
public sealed class MapLayout;
