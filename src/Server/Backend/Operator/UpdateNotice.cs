namespace Server;

/// <summary>Games older than this version must or may be updated.</summary>
public sealed record UpdateNotice(string MinVersion)
{
    public bool Forced { get; init; } = true;
    public string? Message { get; init; }
    public string? Url { get; init; }
}
