namespace Client;

/// <summary>Base class for data that a list shows in a cell.</summary>
public class Data;
