using Protocol.Rooms;

namespace Client;

/// <summary>The score of one player, with a tick or a cross for each try.</summary>
public sealed class MarblePlayerSectionGrid : Component
{
    [Field] Skeleton PlayerAvatar = null!;
    [Field] List<RoundBox> PlayerSection = [];

    public void InitPlayerGrid(Player player)
    {
        PlayerAvatar.ShowPlain(player, "human_face", loop: false);
        foreach (var box in PlayerSection) box.WinTick.Active = box.LoseCross.Active = false;
    }

    /// <param name="roundNumber">Number of the try, from 1.</param>
    public void SetRoundStatus(int roundNumber, bool isRoundWinner)
    {
        if (PlayerSection.ElementAtOrDefault(roundNumber - 1) is not { } box) return;
        box.WinTick.Active = isRoundWinner;
        box.LoseCross.Active = !isRoundWinner;
    }
}
