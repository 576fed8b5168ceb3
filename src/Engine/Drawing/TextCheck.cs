using System.Text.Json;

namespace Engine;

/// <summary>Finds terms that stand twice in a language: which of the two texts showed would be chance.</summary>
sealed class TextCheck : IChecksContent
{
    public IEnumerable<string> FindProblems()
    {
        var root = Path.Combine(ContentFiles.Root, "texts");
        if (!Directory.Exists(root)) yield break;
        foreach (var folder in Directory.EnumerateDirectories(root))
        {
            var places = new Dictionary<string, string>();
            foreach (var file in Directory.EnumerateFiles(folder, "*.json").Where(Texts.IsTable).Order(StringComparer.Ordinal))
            {
                var name = Path.GetRelativePath(ContentFiles.Root, file);
                using var table = JsonDocument.Parse(File.ReadAllBytes(file));
                foreach (var term in table.RootElement.EnumerateObject().Select(entry => entry.Name))
                    if (!places.TryAdd(term, name)) yield return $"{name}: \"{term}\" stands in {places[term]} already";
            }
        }
    }
}
