namespace Client;

/// <summary>Result card of a player in battle royale, with the rank of the player or their squad.</summary>
public sealed class BattleRoyalePlayerStatsCard : PlayerStatsCard
{
    [Field] Image rankImage = null!;
    [Field] Label playerRank = null!;

    public override void InitializePlayerCard(PlayerStatsDetails details)
    {
        base.InitializePlayerCard(details);
        SetRankUI(details.Rank, rankImage, playerRank);
    }

    /// <summary>Shows a medal for the first three ranks and a number for the others.</summary>
    internal static void SetRankUI(int rank, Image rankImage, Label playerRank)
    {
        rankImage.Node.Active = rank is >= 1 and <= 3;
        if (rankImage.Node.Active) rankImage.Sprite = Content.Get<Sprite>($"rank_{rank}");
        playerRank.Text = rank > 3 ? $"#{rank}" : "";
    }
}
