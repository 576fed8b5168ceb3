namespace Engine;

/// <summary>How content of one kind is found and read. Each part of the engine registers its own with <see cref="Content.Register"/>.</summary>
/// <param name="Read">By plain name; null if there is none. Asked once a name.</param>
/// <param name="Names">All names, or those in a folder.</param>
sealed record ContentKind(Type Type, Func<string, object?> Read, Func<string, IEnumerable<string>> Names);
