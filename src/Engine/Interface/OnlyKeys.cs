namespace Engine;

/// <summary>Its node is seen and takes the mouse only while the player has keys and mouse.</summary>
public class OnlyKeys : Component;
