namespace Engine;

/// <summary>How content of one type is found and read.</summary>
/// <param name="Read">Reads content by its name; null if there is none.</param>
/// <param name="All">Returns all content in a folder.</param>
sealed record ContentKind(Func<string, object?> Read, Func<string, IEnumerable<object>> All);
