/*
 * Copies a backend reference into plain properties and wraps its game record, if it has one, as a
 * VLPlayerGame. A null reference gives empty strings and no record, so the strings start out
 * non-null.
 */
using Api;

namespace Client;

/// <summary>Names, avatar and record of another player.</summary>
public struct VLPlayerReference(PlayerReference? reference)
{
    public string PlayerId { get; set; } = reference?.PlayerId ?? "";
    public string DisplayName { get; set; } = reference?.DisplayName ?? "";
    public string UserName { get; set; } = reference?.Username ?? "";
    public string AvatarUrl { get; set; } = reference?.AvatarUrl ?? "";
    public VLPlayerGame? PlayerGame { get; set; } = reference?.PlayerForGame is { } game ? new VLProtoPlayerGame(game) : null;
    public string ShortId { get; set; } = reference?.ShortId ?? "";
}
