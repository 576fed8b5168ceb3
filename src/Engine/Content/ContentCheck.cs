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
            string[] found = [.. ComponentClasses.Implementing<IChecksContent>().SelectMany(check => check.FindProblems())];
            return [.. TemplateProblems.Collected, .. found];
        }
        finally
        {
            TemplateProblems.Collected = null;
        }
    }

    /// <summary>Null if the content that a text names is there, or nobody checks.</summary>
    internal static string? FaultOf(SettableMember member, string text) =>
        TemplateProblems.Collected is not null && member.Names is { } names && text != "" && !Exists(names, text)
            ? $"{member.Name}: there is no {KindOf(names)} {text}" : null;

    static string KindOf(ContentNameAttribute mark) => mark.GetType().Name.Replace("Attribute", "").ToLowerInvariant();

    static bool Exists(ContentNameAttribute mark, string name) => mark switch
    {
        SpriteAttribute => Content.Has(typeof(Sprite), name),
        SoundAttribute => Content.Has(typeof(Sound), name),
        TemplateAttribute => Content.Has(typeof(Template), name),
        SceneAttribute => ContentFiles.Find(name, "scenes") is not null,
        TermAttribute => Texts.Find(name) is not null,
        _ => ContentFiles.Exists(name),
    };
}
