using Protocol.Rooms;

namespace Client;

/// <summary>A player of a classic room as a ticket in his colour.</summary>
public sealed class ClassicStatsCard : PlayerStatsCard
{
    [Field] Image mStub = null!;
    [Field] Image mFace = null!;
    [Field] Node mMine = null!;

    public override void InitializePlayerCard(PlayerStatsDetails told)
    {
        base.InitializePlayerCard(told);
        var player = GameManager.GetInstance().GameData.Game?.FindPlayer(told.Player.Id);
        mMine.Active = IsMyPlayer();
        mStub.Color = ClassicFigure.ColorOf(player);
        if (ClassicLooks.HeroOf(player)?.HeroAvatar is { } look) mFace.Sprite = IconManager.Instance.GetHeroIconSprite(look, isProfile: true);
    }
}
