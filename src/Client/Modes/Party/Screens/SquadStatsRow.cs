/*
 * Fills one line of the squad's table: name, total, points by game, and a crown for the best
 * member.
 */
using System.Globalization;
using Protocol.Rooms;

namespace Client;

/// <summary>A squad member's points in each game.</summary>
public sealed class SquadStatsRow : Component
{
    static readonly Color sMyRowColor = Color.Parse("#C8F59A")!.Value, sRowColor = Color.Parse("#FFF7E8")!.Value;

    [Field] Skeleton m_playerSpine = null!;
    [Field] Label m_playerNameTxt = null!, m_totalScoreTxt = null!;
    [Field] List<Label> mGameScores = [];
    [Field] Image m_playerHightlight = null!;
    [Field] Node m_crown = null!;

    public void InitializeSquadStatsRow(Actor player, IReadOnlyList<string> games, bool isBest)
    {
        m_playerNameTxt.Text = Label.Escape(player.Avatar()?.DisplayName ?? "");
        // The total comes from GetScore and is not added up from the labels below, so it doesn't
        // depend on how many of them there are.
        m_totalScoreTxt.Text = player.GetScore().ToString(CultureInfo.InvariantCulture);
        foreach (var (i, score) in mGameScores.Index())
        {
            // With 3 games and 5 labels, the last two are hidden, and games is never read past its
            // end.
            score.Node.Active = i < games.Count;
            // A game for which the player has no score entry counts as 0.
            if (score.Node.Active) score.Text = (player.ScoreCurrentMiniGame(games[i])?.Score ?? 0).ToString(CultureInfo.InvariantCulture);
        }
        m_playerHightlight.Color = player.IsMe() ? sMyRowColor : sRowColor;
        m_crown.Active = isBest;
        AvatarManager.Instance.SetActorCustomization(player, m_playerSpine, "idle").Forget();
    }
}
