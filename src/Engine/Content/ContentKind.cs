namespace Engine;

/// <summary>How content of one kind is found and read.</summary>
/// <param name="Read">By its name; null if there is none. Asked once a name.</param>
/// <param name="All">All in a folder.</param>
sealed record ContentKind(Func<string, object?> Read, Func<string, IEnumerable<object>> All);
