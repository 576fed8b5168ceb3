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
        Read(content, "layers.json", Layers.Read);
        Read(content, "art/ui/styles.json", Styles.Read);
        Read(content, "texts/languages.json", file => Texts.Read(Path.GetDirectoryName(file)!));
        Read(content, "art/ui/slices.json", _ => Pictures.Read(Path.Combine(content, "art")));
        SkeletonFiles.Open(content);
    }

    // The content of a test may have only some of the files.
    static void Read(string content, string name, Action<string> read)
    {
        var file = Path.Combine(content, name);
        if (File.Exists(file)) read(file);
    }
}
