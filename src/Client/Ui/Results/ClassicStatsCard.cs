using Protocol.Rooms;

namespace Client;

/// <summary>A player as a ticket in his colour, or in that of his squad.</summary>
public sealed class ClassicStatsCard : PlayerStatsCard
{
    static readonly Color sMyName = Color.Parse("#43A20F")!.Value, sName = Color.Parse("#273559")!.Value;

    const float kAfterRack = 0.3f, kApart = 0.03f, kFlips = 0.25f;

    [Field] Image mStub = null!;
    [Field] Image mFace = null!;
    [Field] Node mMine = null!;

    /// <summary>One after the other, as soon as the rack has come down.</summary>
    protected override void OnFirstFrame()
    {
        Node.Scale = new(0, 1);
        Node.ScaleTo(1, 1, kFlips).After(kAfterRack + kApart * dataIndex).With(Ease.OutBack);
    }

    public override void InitializePlayerCard(PlayerStatsDetails told)
    {
        base.InitializePlayerCard(told);
        var player = GameManager.GetInstance().GameData.Game?.FindPlayer(told.Player.Id);
        mMine.Active = IsMyPlayer();
        mPlayerName.Color = mMine.Active ? sMyName : sName;
        mStub.Color = player is null ? GameManager.GetSquardColor(SquadOf(told)) : ClassicFigure.ColorOf(player);
        if (ClassicLooks.HeroOf(player)?.HeroAvatar is { } look) mFace.Sprite = IconManager.Instance.GetHeroIconSprite(look, isProfile: true);
    }
}
