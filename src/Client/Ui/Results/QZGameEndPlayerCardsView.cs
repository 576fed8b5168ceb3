using Protocol.Rooms;

namespace Client;

/// <summary>Shows the result cards of all players, sorted by rank, score or kills if these are given.</summary>
public sealed class QZGameEndPlayerCardsView : Component
{
    /// <summary>Stands for a score, number of kills, position or rank that a player doesn't have.</summary>
    const int kNone = -1;

    [Field] GameEndStatsScrollView m_playersScrollView = null!;

    public void InitializePlayerCardsView(IEnumerable<IPlayer> pumblePlayers, IReadOnlyDictionary<string, int>? playerScoreDict,
        IReadOnlyDictionary<string, string>? playerSquadDict, IReadOnlyDictionary<string, int>? playerKillCountDict, string mvpPlayerID, List<string>? winners)
    {
        var room = GameManager.GetInstance().GameData.State;
        var cards = pumblePlayers.Select(player => new PlayerStatsDetails
        {
            Player = player,
            Look = ResultCardData.Of(player),
            PlayerScore = playerScoreDict is { Count: > 0 } ? playerScoreDict.GetValueOrDefault(player.Id, kNone) : null,
            MySquadId = playerSquadDict?.GetValueOrDefault(player.Id),
            PlayerKillCount = playerKillCountDict?.GetValueOrDefault(player.Id, kNone) ?? kNone,
            IsMvp = mvpPlayerID.Length > 0 && player.Id == mvpPlayerID,
            Rank = GetSquadRank(winners, room.GetActorPlayerSEId(player.Id).PlayerIds()?.SquadId, player.Id),
        });
        bool hasWinners = winners is { Count: > 0 };
        bool hasScores = playerScoreDict is { Count: > 0 };
        // Squads that are still fighting have no rank yet. Their players come first, since kNone is less than any rank.
        if (hasWinners) cards = cards.OrderBy(card => card.Rank);
        else if (hasScores) cards = cards.OrderByDescending(card => card.PlayerScore);
        else if (playerKillCountDict is { Count: > 0 }) cards = cards.OrderByDescending(card => card.PlayerKillCount);
        var list = cards.ToArray();
        // A list that is only sorted by kills has no first place. Its crown goes to the MVP.
        bool isRanked = hasWinners || hasScores;
        for (int i = 0; i < list.Length; i++) list[i].PlayerIndex = isRanked ? i : kNone;
        m_playersScrollView.InitializeGameEndStatsWithScrollView(list);
    }

    /// <summary>Rank of a player from 1, or <see cref="kNone"/>. The list of winners has squad ids, or player ids if everybody fights alone.</summary>
    static int GetSquadRank(List<string>? winners, string? squadId, string playerId)
    {
        int index = winners?.FindIndex(id => id == squadId || id == playerId) ?? -1;
        return index < 0 ? kNone : index + 1;
    }
}
