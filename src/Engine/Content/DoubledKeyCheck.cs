using System.Text.Json;

namespace Engine;

/// <summary>Finds keys that appear twice in the same object of a JSON file. Only the last one would count.</summary>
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
