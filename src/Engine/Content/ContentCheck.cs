using System.Xml;

namespace Engine;

/// <summary>
/// Checks the content: reads every template, scene and animation, looks up what they refer to, and runs every <see cref="IChecksContent"/>. Used by the tests
/// and by <c>./play --check</c>.
/// </summary>
public static class ContentCheck
{
    /// <summary>Returns every problem with its file, and with the line if it is known.</summary>
    public static string[] Run()
    {
        TemplateProblems.Collected = [];
        try
        {
            foreach (var name in ContentFiles.Names(within: "", ContentFiles.Templates))
                _ = TemplateReader.Read(ContentFiles.Find(name, ContentFiles.Templates)!);
            foreach (var name in ContentFiles.Names(within: "", "scenes")) _ = TemplateReader.Read(ContentFiles.Find(name, "scenes")!);
            foreach (var name in ContentFiles.Names(within: "", "animations")) _ = Content.Get<AnimatorData>(name);
            string[] found = [.. ComponentClasses.Implementing<IChecksContent>().SelectMany(ProblemsOf)];
            return [.. TemplateProblems.Collected, .. found];
        }
        finally
        {
            TemplateProblems.Collected = null;
        }
    }

    /// <summary>
    /// Runs a check and returns the problems that it finds. Returns none if the check stops at a template that isn't valid XML: <see cref="Run"/> has reported
    /// that template already.
    /// </summary>
    static string[] ProblemsOf(IChecksContent check)
    {
        try { return [.. check.FindProblems()]; }
        catch (XmlException) { return []; }
    }

    /// <summary>What is wrong with a text that should name content; null if nothing is wrong or no check is running.</summary>
    internal static string? FaultOf(SettableMember member, string text)
    {
        if (TemplateProblems.Collected is null || text == "") return null;
        if (member.Names is not { } names || Exists(names, text)) return null;
        return $"{member.Name}: there is no {KindOf(names)} {text}";
    }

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
