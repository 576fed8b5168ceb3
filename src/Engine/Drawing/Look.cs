namespace Engine;

/// <summary>Everything that decides how the game looks, read from its content folder.</summary>
static class Look
{
    internal static void Open(string content)
    {
        Layers.Read(Path.Combine(content, "layers.json"));
        Styles.Read(Path.Combine(content, "art", "ui", "styles.json"));
        Texts.Read(Path.Combine(content, "texts"));
        Pictures.Read(Path.Combine(content, "art"));
    }
}
