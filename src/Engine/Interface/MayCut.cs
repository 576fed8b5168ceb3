namespace Engine;

/// <summary>Names on it and below it may lose their last letters, and pictures an edge: there is no room for more, and the rest tells enough.</summary>
public class MayCut : Component
{
    /// <summary>The reason, for whoever wonders.</summary>
    public string Why { get; set; } = "";
}
