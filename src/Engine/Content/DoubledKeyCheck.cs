using System.Text.Json;

namespace Engine;

/// <summary>Finds JSON files that can't be parsed, or that have the same key twice in an object, where only the last one would count.</summary>
sealed class DoubledKeyCheck : IChecksContent
{
    static readonly JsonDocumentOptions sStrict =
        new() { AllowDuplicateProperties = false, AllowTrailingCommas = true, CommentHandling = JsonCommentHandling.Skip };

    public IEnumerable<string> FindProblems()
    {
        foreach (var file in Directory.EnumerateFiles(ContentFiles.Root, "*.json", SearchOption.AllDirectories).Order(StringComparer.Ordinal))
            if (FaultOf(file) is { } fault) yield return $"{Path.GetRelativePath(ContentFiles.Root, file)}: {fault}";
    }

    static string? FaultOf(string file)
    {
        try
        {
            JsonDocument.Parse(File.ReadAllBytes(file), sStrict).Dispose();
            return null;
        }
        catch (JsonException fault)
        {
            return fault.Message;
        }
    }
}
