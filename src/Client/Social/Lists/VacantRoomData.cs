namespace Client;

/// <summary>Data of a row without content, which fills the space below a short list.</summary>
public sealed class VacantRoomData : Data;
