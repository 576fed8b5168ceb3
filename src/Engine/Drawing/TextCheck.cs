/*
 * Yields problems one by one while the caller enumerates them. Each language folder gets two
 * passes: the first maps every term to its file, the second looks up keyboard twins in the
 * finished map.
 */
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
            // Starts anew for each folder, as languages share their terms.
            var fileOfTerm = new Dictionary<string, string>();
            // The fixed order decides which file counts as the first to define a term.
            foreach (var file in Directory.EnumerateFiles(folder, "*.json").Where(Texts.IsTable).Order(StringComparer.Ordinal))
            {
                var name = Path.GetRelativePath(ContentFiles.Root, file);
                using var table = JsonDocument.Parse(File.ReadAllBytes(file));
                // EnumerateObject also returns repeated names, so a term that stands twice in one
                // file is reported too.
                foreach (var term in table.RootElement.EnumerateObject().Select(entry => entry.Name))
                    if (!fileOfTerm.TryAdd(term, name)) yield return $"{name}: \"{term}\" stands in {fileOfTerm[term]} already";
            }
            foreach (var (term, name) in fileOfTerm)
            {
                if (!term.EndsWith(TextSource.kKeyboardEnding, StringComparison.Ordinal)) continue;
                // "JUMP@keys" gives "JUMP", which may stand in another file of the folder.
                var plainTerm = term[..^TextSource.kKeyboardEnding.Length];
                if (!fileOfTerm.ContainsKey(plainTerm)) yield return $"{name}: \"{term}\" is the twin of no term";
            }
        }
    }
}
