namespace Client;

/// <summary>Whatever a list shows in one of its cells.</summary>
public class Data;
