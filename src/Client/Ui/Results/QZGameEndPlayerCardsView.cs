using Protocol.Rooms;

namespace Client;

/// <summary>Shows the result cards of all players, the best first.</summary>
public sealed class QZGameEndPlayerCardsView : Component
{
    [Field] GameEndStatsScrollView m_playersScrollView = null!;

    public void InitializePlayerCardsView(IEnumerable<IPlayer> pumblePlayers, IReadOnlyDictionary<string, int>? playerScoreDict,
        IReadOnlyDictionary<string, string>? playerSquadDict, IReadOnlyDictionary<string, int>? playerKillCountDict, string mvpPlayerID, List<string>? winners)
    {
        var room = GameManager.GetInstance().GameData.State;
        var cards = pumblePlayers.Select(player => new PlayerStatsDetails
        {
            Player = player,
            Look = ResultCardData.Of(player),
            PlayerScore = playerScoreDict is { Count: > 0 } ? playerScoreDict.GetValueOrDefault(player.Id, -1) : null,
            MySquadId = playerSquadDict?.GetValueOrDefault(player.Id),
            PlayerKillCount = playerKillCountDict?.GetValueOrDefault(player.Id, -1) ?? -1,
            IsMvp = mvpPlayerID.Length > 0 && player.Id == mvpPlayerID,
            Rank = GetSquadRank(winners, room.GetActorPlayerSEId(player.Id).PlayerIds()?.SquadId, player.Id),
        });
        var sorted = (winners, playerScoreDict, playerKillCountDict) switch
        {
            ({ Count: > 0 }, _, _) => cards.OrderBy(card => card.Rank),
            (_, { Count: > 0 }, _) => cards.OrderByDescending(card => card.PlayerScore),
            (_, _, { Count: > 0 }) => cards.OrderByDescending(card => card.PlayerKillCount),
            _ => cards,
        };
        var list = sorted.ToArray();
        bool isRanked = winners is { Count: > 0 } || playerScoreDict is { Count: > 0 };
        for (int i = 0; i < list.Length; i++) list[i].PlayerIndex = isRanked ? i : -1;
        m_playersScrollView.InitializeGameEndStatsWithScrollView(list);
    }

    /// <summary>Rank of a player from 1; -1 if there is none. The list of winners has squad ids, or player ids if everybody fights alone.</summary>
    static int GetSquadRank(List<string>? winners, string? squadId, string playerId)
    {
        int index = winners?.FindIndex(id => id == squadId || id == playerId) ?? -1;
        return index < 0 ? -1 : index + 1;
    }
}
