namespace Engine;

/// <summary>Names on it and below it may lose their last letters, and pictures an edge: there is no room for more, and the rest tells who or what it is.</summary>
public class MayCut : Component
{
    /// <summary>The reason, for whoever wonders.</summary>
    public string Why { get; set; } = "";
}
