namespace Engine;

/// <summary>It and all below it may lie on words, buttons and faces of others: nobody misses them meanwhile.</summary>
public class MayCover : Component
{
    /// <summary>The reason, for whoever wonders.</summary>
    public string Why { get; set; } = "";

    /// <summary>Also on the player's own figure.</summary>
    public bool Me { get; set; } = true;
}
