using System.Text.Json;

namespace Engine;

/// <summary>Finds terms that a language defines twice, so that one of the texts is never shown, and <c>TERM@keys</c> without a plain <c>TERM</c>.</summary>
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
            foreach (var (term, name) in places)
                if (term.EndsWith(TextSource.kTwin, StringComparison.Ordinal) && !places.ContainsKey(term[..^TextSource.kTwin.Length]))
                    yield return $"{name}: \"{term}\" is the twin of no term";
        }
    }
}
