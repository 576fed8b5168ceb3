using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>Describes the result of a vote in words.</summary>
static class EjectionNotice
{
    /// <summary>Whether the highest number of votes is shared.</summary>
    public static bool IsTie(List<PlayerVotingResult>? votes) => Ranked(votes) is [var first, var second, ..] && first.Count == second.Count;

    /// <summary>Whether a vote ejects nobody: because of a tie, without any votes, or if skipping got the most votes.</summary>
    public static bool EjectsNobody(List<PlayerVotingResult>? votes)
    {
        var first = Ranked(votes).FirstOrDefault();
        return first is null || first.ToPlayerId == Player.SKIP || IsTie(votes);
    }

    /// <param name="caller">The player who called the meeting.</param>
    /// <param name="reveals">True to add the role of the ejected player and the number of devils left.</param>
    public static string Of(bool tie, Player? ejected, Player? caller, int devilsLeft, bool reveals)
    {
        string left = reveals ? GetImpostersLeftText(devilsLeft) : "";
        if (ejected is null) return Format(tie ? "NO_PLAYER_EJECTED_TIE" : "NO_PLAYER_EJECTED", left);
        string head = Format(caller?.Id == ejected.Id ? "SELF_EJECTED" : "EJECTED", ClassicLooks.NameOf(ejected, limit: 14));
        return reveals ? $"{head} {WhoWas(ejected)}{left}" : head;
    }

    /// <summary>A sentence that reveals the role of the ejected player, with marks for <see cref="EjectScreen.Colored"/>.</summary>
    public static string WhoWas(Player ejected) => ScriptLocalization.Get(ejected.IsDevil ? "IS_A_DEVIL" : "IS_A_PUMBLE");

    static List<PlayerVotingResult> Ranked(List<PlayerVotingResult>? votes) => [.. (votes ?? []).OrderByDescending(result => result.Count)];

    /// <summary>Tells how many devils are left. The texts begin with a space, since they follow another sentence.</summary>
    static string GetImpostersLeftText(int count) => count switch
    {
        < 0 => "", // never sent by the server
        0 => QZ_UI_Screen_Strings.NO_DEVIL,
        1 => QZ_UI_Screen_Strings.ONE_DEVIL,
        // Despite its name, this is the text for two or more.
        _ => Format("ZERO_DEVIL", count.ToString(CultureInfo.InvariantCulture)),
    };

    static string Format(string term, string value) => ScriptLocalization.Format(term, value);
}
