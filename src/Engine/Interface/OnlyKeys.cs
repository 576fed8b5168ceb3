namespace Engine;

/// <summary>Shows its node only while the player uses keyboard and mouse.</summary>
public class OnlyKeys : Component;
