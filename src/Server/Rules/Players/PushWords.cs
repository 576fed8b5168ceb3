namespace Server;

/// <summary>The text of a push. `{0}` stands for the sender's name.</summary>
public sealed record PushWords(string Title, string Body);
