namespace Server;

/// <summary>The words of a push; {0} is the name of whoever sent it.</summary>
public sealed record PushWords(string Title, string Body);
