namespace Engine;

/// <summary>Whether the physics moves a body.</summary>
public enum BodyType { Dynamic, Static }
