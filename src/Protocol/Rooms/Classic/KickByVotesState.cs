/*
 * Holds a kick vote as a full snapshot: WithSFS assigns each property, so a missing text or list
 * becomes empty instead of keeping its earlier value.
 */
namespace Protocol.Rooms;

/// <summary>The latest vote on whether to kick a player.</summary>
public sealed class KickByVotesState
{
    public const string TO_PLAYER = "top";
    public const string VOTES_NEEDED = "vndd";
    public const string KICK_VOTES = "kvts";
    public const string SKIP_VOTES = "svts";

    public string ToPlayer { get; set; } = "";
    public int VotesNeeded { get; set; }
    public string[] KickVotes { get; set; } = [];
    public string[] SkipVotes { get; set; } = [];

    /// <summary>
    /// Changes this object and returns it, so the call can follow the constructor directly.
    /// </summary>
    public KickByVotesState WithSFS(KeyValues sfsObj)
    {
        ToPlayer = sfsObj.GetText(TO_PLAYER) ?? "";
        VotesNeeded = sfsObj.GetInt(VOTES_NEEDED);
        KickVotes = sfsObj.GetTexts(KICK_VOTES) ?? [];
        SkipVotes = sfsObj.GetTexts(SKIP_VOTES) ?? [];
        return this;
    }
}
