namespace Engine;

/// <summary>Loads every template, scene and whatever else there is, and follows what they name; run by the tests and by <c>./play --check</c>.</summary>
public static class ContentCheck
{
    /// <summary>Every problem with file and line; empty when all is well.</summary>
    public static string[] Run()
    {
        TemplateProblems.Collected = [];
        try
        {
            foreach (var name in ContentFiles.Names("", ContentFiles.Templates)) _ = TemplateReader.Read(ContentFiles.Find(name, ContentFiles.Templates)!);
            foreach (var name in ContentFiles.Names("", "scenes")) _ = TemplateReader.Read(ContentFiles.Find(name, "scenes")!);
            foreach (var name in ContentFiles.Names("", "animations")) _ = Content.Get<AnimatorData>(name);
            return [.. TemplateProblems.Collected, .. ComponentClasses.Implementing<IChecksContent>().SelectMany(check => check.FindProblems())];
        }
        finally
        {
            TemplateProblems.Collected = null;
        }
    }

    internal static string KindOf(ContentNameAttribute mark) => mark.GetType().Name.Replace("Attribute", "").ToLowerInvariant();

    internal static bool Exists(ContentNameAttribute mark, string name) => mark switch
    {
        SpriteAttribute => Content.Has(typeof(Sprite), name),
        SoundAttribute => Content.Has(typeof(Sound), name),
        TemplateAttribute => Content.Has(typeof(Template), name),
        SceneAttribute => ContentFiles.Find(name, "scenes") is not null,
        TermAttribute => Texts.Find(name) is not null,
        _ => ContentFiles.Exists(name),
    };
}
