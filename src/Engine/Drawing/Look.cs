namespace Engine;

/// <summary>Loads the layers, styles, texts, images and skeletons of the game.</summary>
static class Look
{
    static string sFolder = "";

    /// <summary>Loads a content folder. Does nothing if it is loaded already, unless <paramref name="again"/> is true.</summary>
    internal static void Open(string content, bool again = false)
    {
        if (content == sFolder && !again) return;
        sFolder = content;
        string art = Path.Combine(content, "art");
        string texts = Path.Combine(content, "texts");
        string layers = Path.Combine(content, "layers.json");
        string styles = Path.Combine(art, "ui", "styles.json");

        // The content of a test may have only some of the files.
        if (File.Exists(layers)) Layers.Read(layers);
        if (File.Exists(styles)) Styles.Read(styles);
        if (File.Exists(Path.Combine(texts, "languages.json"))) Texts.Read(texts);
        if (File.Exists(Path.Combine(art, "ui", "slices.json"))) Pictures.Read(art);
        SkeletonFiles.Open(content);
    }
}
