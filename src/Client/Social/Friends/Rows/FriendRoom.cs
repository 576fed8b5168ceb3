namespace Client;

/// <summary>Illustrates a friend's status as a room of a doll's house: offline, online, in a lobby, in a match, or not a friend yet.</summary>
public sealed class FriendRoom : Component
{
    const float kTurnTime = 0.3f, kLightTime = 0.15f, kJumpHeight = 26, kJumpTime = 0.55f, kAwakeTime = 1.2f;

    static readonly Color sNight = Util.GetColor("2E2670"), sAwayFace = Util.GetColor("6A6390"), sFace = Util.GetColor("FFE58A");

    /// <summary>The wall of the room, and the background of the friend's picture.</summary>
    [Field] Graphic mWall = null!, mFace = null!;
    [Field] Node mStranger = null!, mOff = null!, mOnline = null!, mLobby = null!, mGame = null!;
    [Field]
    Color mStrangerWall = Util.GetColor("DE8B52"), mOnlineWall = Util.GetColor("1DB39F"), mLobbyWall = Util.GetColor("F0679A"),
        mGameWall = Util.GetColor("3596EE");

    Node? mShown;
    string mLook = "";

    /// <param name="isSame">True if the room showed the same player before. A new status then fades in.</param>
    public void Show(bool isFriend, OnlineStatus status, IPlayerHero? hero, bool isSame)
    {
        var (scene, wall) = isFriend ? SceneFor(status) : (mStranger, mStrangerWall);
        bool isNewScene = mShown != scene;
        mShown = scene;
        mFace.Color = scene == mOff ? sAwayFace : sFace;
        Tween.StopAll(mWall.Node);
        if (isSame && isNewScene) mWall.TintTo(wall, kTurnTime);
        else mWall.Color = wall;
        foreach (Node other in (Node[])[mStranger, mOff, mOnline, mLobby, mGame]) other.Active = other == scene;

        string look = hero?.HeroAvatar?.DefaultSkinName ?? "";
        bool isNewLook = mLook != look;
        mLook = look;
        if (hero != null && (isNewScene || isNewLook)) Dress(scene, hero);
    }

    (Node Scene, Color Wall) SceneFor(OnlineStatus status) => status switch
    {
        OnlineStatus.Offline => (mOff, sNight),
        OnlineStatus.Online => (mOnline, mOnlineWall),
        OnlineStatus.Lobby or OnlineStatus.LobbyBusy => (mLobby, mLobbyWall),
        _ => (mGame, mGameWall),
    };

    /// <summary>Makes the room dark, and fades in its colour after a delay in seconds.</summary>
    public void LightUp(float delay)
    {
        Color wall = mWall.Color;
        mWall.Color = sNight;
        mWall.TintTo(wall, kLightTime).After(delay);
    }

    /// <summary>Makes the bed of an offline friend jump, and turns the light on for a moment.</summary>
    public void Jolt()
    {
        Tween.StopAll(mOff, finish: true);
        mOff.JumpTo(mOff.Position, kJumpHeight, jumps: 2, kJumpTime);
        bool isRoomDark = mShown == mOff;
        if (!isRoomDark) return;
        Tween.StopAll(mWall.Node);
        mWall.Color = mOnlineWall;
        mWall.TintTo(sNight, kTurnTime).After(kAwakeTime);
    }

    static void Dress(Node scene, IPlayerHero hero) =>
        AvatarManager.Instance.SetHeroSkin(hero, scene.GetBelow<Skeleton>(includeInactive: true), worldFigure: null);
}
