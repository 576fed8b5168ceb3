namespace Engine;

/// <summary>Draws the tree: the world through its cameras, then the interface by canvas order.</summary>
public static class Renderer
{
    internal static void DrawFrame() { }

    /// <summary>Writes the picture as the player sees it.</summary>
    public static void SaveShot(string file) => throw new NotImplementedException();
}
