namespace Client;

/// <summary>What a lodger of the friends' house is doing, seen in his room: asleep, at home, at a party, at war, or on the doorstep.</summary>
public sealed class FriendRoom : Component
{
    const float kTurnTime = 0.3f, kLightTime = 0.15f, kJump = 26, kJumpTime = 0.55f, kAwake = 1.2f;

    static readonly Color sNight = Util.GetColor("2E2670"), sAwayFace = Util.GetColor("6A6390"), sFace = Util.GetColor("FFE58A");

    [Field] Graphic mWall = null!, mFace = null!;
    [Field] Node mStranger = null!, mOff = null!, mOnline = null!, mLobby = null!, mGame = null!;
    [Field]
    Color mStrangerWall = Util.GetColor("DE8B52"), mOnlineWall = Util.GetColor("1DB39F"), mLobbyWall = Util.GetColor("F0679A"),
        mGameWall = Util.GetColor("3596EE");

    Node? mShown;
    string mLook = "";

    /// <param name="isSame">It shows the same player as before, so that a change is seen as one.</param>
    public void Show(bool isFriend, OnlineStatus status, IPlayerHero? hero, bool isSame)
    {
        var (scene, wall) = !isFriend ? (mStranger, mStrangerWall) : status switch
        {
            OnlineStatus.Offline => (mOff, sNight),
            OnlineStatus.Online => (mOnline, mOnlineWall),
            OnlineStatus.Lobby or OnlineStatus.LobbyBusy => (mLobby, mLobbyWall),
            _ => (mGame, mGameWall),
        };
        mFace.Color = scene == mOff ? sAwayFace : sFace;
        Tween.StopAll(mWall.Node);
        if (isSame && mShown != scene) mWall.TintTo(wall, kTurnTime);
        else mWall.Color = wall;
        foreach (Node other in (Node[])[mStranger, mOff, mOnline, mLobby, mGame]) other.Active = other == scene;
        Dress(scene, hero);
    }

    /// <summary>Goes on after that many seconds.</summary>
    public void LightUp(float delay)
    {
        Color wall = mWall.Color;
        mWall.Color = sNight;
        mWall.TintTo(wall, kLightTime).After(delay);
    }

    /// <summary>The bed jumps and the light goes on for a moment; then he sleeps on.</summary>
    public void Jolt()
    {
        Tween.StopAll(mOff, finish: true);
        mOff.JumpTo(mOff.Position, kJump, 2, kJumpTime);
        if (mShown != mOff) return;
        Tween.StopAll(mWall.Node);
        mWall.Color = mOnlineWall;
        mWall.TintTo(sNight, kTurnTime).After(kAwake);
    }

    void Dress(Node scene, IPlayerHero? hero)
    {
        string look = hero?.HeroAvatar?.DefaultSkinName ?? "";
        if (mShown == scene && look == mLook) return;
        (mShown, mLook) = (scene, look);
        if (hero != null) AvatarManager.Instance.SetHeroSkin(hero, scene.GetBelow<Skeleton>(inactive: true), null);
    }
}
