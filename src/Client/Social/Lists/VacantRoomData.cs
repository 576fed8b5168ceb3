namespace Client;

/// <summary>An empty room of the doll's house, which fills space below the friends.</summary>
public sealed class VacantRoomData : Data;
