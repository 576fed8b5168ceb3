using Protocol.Rooms;

namespace Client;

/// <summary>A squad member on the screen before a battle royale, in the colours of the squad.</summary>
public sealed class SquadBattleRoyaleRevealAvatar : Component
{
    [Field] Image m_starIcon = null!;
    [Field] PlayerLevelWidget mPlayerLevelInfo = null!;
    [Field] GradientEffect mColors = null!;
    [Field] Graphic imgGradientOverlay = null!;
    [Field] Graphic imgMeBgForNewUI = null!;
    [Field] Graphic imgPlayerNameBg = null!;
    [Field] Label playerName = null!;

    public void SetAvatar(Actor actor, SquadBattleRoyalInfo squadColorInfo)
    {
        bool isShowGradient2 = actor.IsSpectator();
        PlayerPresentation.Name(playerName, actor);
        imgMeBgForNewUI.Color = imgPlayerNameBg.Color = PlayerPresentation.FrameColorOf(actor);
        imgGradientOverlay.Node.Active = isShowGradient2;
        mPlayerLevelInfo.Node.Active = !isShowGradient2;
        var colors = SquadBattleRoyalInfo.Find(squadColorInfo.SquadRevealColor, isShowGradient2 ? "" : SquadBattleRoyalInfo.AnimalOf(actor));
        mColors.Gradient = new Gradient { Colors = [(0, colors.BottomGradientColor), (1, colors.TopGradientColor)] };
        if (isShowGradient2) return;
        if (actor.IsMe()) Node.Scale *= PlayerPresentation.kMyCard;
        m_starIcon.Sprite = HeroFaces.WholeOf(actor);
        mPlayerLevelInfo.SetStarInfo(PlayerPresentation.LevelOf(actor));
    }
}
