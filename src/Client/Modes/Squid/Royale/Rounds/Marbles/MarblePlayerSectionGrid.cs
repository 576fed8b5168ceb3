using Protocol.Rooms;

namespace Client;

/// <summary>One player's tries: a tick or a cross for each.</summary>
public sealed class MarblePlayerSectionGrid : Component
{
    [Field] Skeleton PlayerAvatar = null!;
    [Field] List<Node> mTicks = [], mCrosses = [];

    public void InitPlayerGrid(Player player) => PlayerAvatar.ShowPlain(player, "human_face", false);

    public void Show(Player player, IEnumerable<RoundData> rounds)
    {
        foreach (var (index, round) in rounds.Take(mTicks.Count).Index())
        {
            mTicks[index].Active = round.WonBy == player.Id;
            mCrosses[index].Active = round.WonBy.Length > 0 && round.WonBy != player.Id;
        }
    }
}
