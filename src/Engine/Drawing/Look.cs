namespace Engine;

/// <summary>Everything that decides how the game looks, read from its content folder.</summary>
static class Look
{
    static string sFolder = "";

    /// <summary>Reads a folder once; again only when somebody says that it has changed.</summary>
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

    // a test's own content may be much smaller than the game's
    static void Read(string content, string name, Action<string> read)
    {
        var file = Path.Combine(content, name);
        if (File.Exists(file)) read(file);
    }
}
