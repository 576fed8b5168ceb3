using System.Collections;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Reveals the roles of cops and robbers: everybody lines up at a wall, and the robbers are photographed.</summary>
public sealed class QZCopsAndRobberRevealScreen : Component
{
    const float kFadeTime = 0.5f, kWalkTime = 2, kWalkDistance = 700, kPhotoScale = 0.74f;
    const string mCopSkin = "cop_cop", mRobberSkin = "robber";
    static readonly string[] mRobberExpression = ["reveal_expression", "reveal_expression1", "reveal_expression2", "reveal_expression3"];
    static readonly Color sReady = Color.Parse("#88FB65")!.Value;

    [Field] Node mCharacterHolder = null!, mRobberHolder = null!, mPhotoCharacterHolder = null!, mCameraFrame = null!, mPhoto = null!;
    [Field] List<QZPlayerSpineAndName> mRobbers = [];

    /// <summary>Despite its name, the places of all cops, including the local player.</summary>
    [Field] List<QZPlayerSpineAndName> mOtherCops = [];
    [Field] List<Image> mCorners = [];
    [Field] Image mCameraFlash = null!;
    [Field] FadeGroup mMugShotPhotoCG = null!;
    [Field] Sound mCameraClickClip = null!;

    /// <summary>Shows the header with the player's role. Called with true for a cop.</summary>
    Action<bool>? OnShowHeaderDetail;

    /// <summary>Hides the header within a number of seconds.</summary>
    Action<float>? OnHideHeaderDetail;

    static GameData Data => GameManager.GetInstance().GameData;

    public void InitializeCopsAndRobberRevealScreen(Action<bool> onShowHeaderDetail, Action<float> onHideHeaderDetail)
    {
        OnShowHeaderDetail = onShowHeaderDetail;
        OnHideHeaderDetail = onHideHeaderDetail;
        foreach (var place in mRobbers.Concat(mOtherCops)) place.Node.Active = false;
        // Cops have the role of devils.
        bool isCop = Data.GetMyPlayer() is { IsDevil: true };
        Run(isCop ? ShowCopRoleRevealAnim() : ShowRobberRevealAnim());
    }

    /// <summary>Returns the cops or the robbers, with the local player first. Cops have the role of devils.</summary>
    static List<Player> MeFirst(bool cops) => [.. (Data.Game?.Players ?? []).Where(player => player.IsDevil == cops).OrderByDescending(player => player.IsMe)];

    /// <summary>The reveal for cops: they walk up to the wall, then the robbers appear.</summary>
    IEnumerator ShowCopRoleRevealAnim()
    {
        ShowCopsForMainPlayer();
        yield return Wait.Seconds(1);
        ShowHeader(isCop: true);
        yield return Wait.Seconds(kWalkTime);
        ShowRobbers(MeFirst(cops: false), kFadeTime);
        yield return Wait.Seconds(kFadeTime + 2);
        yield return ShowRobberMugShotPic();
    }

    /// <summary>The reveal for robbers: the local player appears first, then the other robbers and the cops.</summary>
    IEnumerator ShowRobberRevealAnim()
    {
        var robbers = MeFirst(cops: false);
        ShowRobbers([.. robbers.Take(1)], fadeTime: 0.2f);
        yield return Wait.Seconds(0.5f);
        ShowHeader(isCop: false);
        yield return Wait.Seconds(1);
        ShowRobbers(robbers, kFadeTime, from: 1);
        ShowCopsForMainPlayer();
        yield return Wait.Seconds(kWalkTime + 1.5f);
        yield return ShowRobberMugShotPic();
    }

    void ShowHeader(bool isCop) => OnShowHeaderDetail?.Invoke(isCop);

    void HideHeader(float fadeOutTime) => OnHideHeaderDetail?.Invoke(fadeOutTime);

    void ShowRobbers(List<Player> robbers, float fadeTime, int from = 0)
    {
        for (int i = from; i < Math.Min(robbers.Count, mRobbers.Count); i++)
        {
            var place = mRobbers[i];
            var robber = robbers[i];
            string expression = mRobberExpression[App.Random.Next(mRobberExpression.Length)];
            place.FadeInOutCharacter(showCharacter: true, fadeTime, delay: 0,
                onAnimStart: () => place.SetPlayerSkinAndAnimState(robber, mRobberSkin, expression, shouldLoop: true, showPlayerName: true, showPet: true));
        }
    }

    void ShowCopsForMainPlayer()
    {
        foreach (var (i, cop) in MeFirst(cops: true).Take(mOtherCops.Count).Index())
        {
            var place = mOtherCops[i];
            place.FadeInOutCharacter(showCharacter: true, kFadeTime, delay: 0, onAnimStart: () =>
            {
                // The walk replaces this animation at once.
                place.SetPlayerSkinAndAnimState(cop, mCopSkin, "cop_idle2", shouldLoop: true, showPlayerName: true, showPet: true);
                ShowCopWalkAnim(place);
            });
        }
    }

    static void ShowCopWalkAnim(QZPlayerSpineAndName cop)
    {
        float endX = cop.Rect.Position.X;
        bool comesFromLeft = endX < 0;
        cop.Rect.Position = cop.Rect.Position with { X = endX + (comesFromLeft ? -kWalkDistance : kWalkDistance) };
        cop.SetAnimState("cop_reveal_screen_walk", shouldLoop: true);
        cop.SetPlayerFaceDirection(looksRight: comesFromLeft);
        cop.Rect.SlideTo(endX, y: null, kWalkTime).With(Ease.Linear).OnEnd(() => cop.SetAnimState("cop_idle", shouldLoop: true));
    }

    IEnumerator ShowRobberMugShotPic()
    {
        foreach (var corner in mCorners) corner.Color = sReady;
        yield return Wait.Seconds(0.4f);
        QZ_SoundManager.Instance.PlayAudioClip(mCameraClickClip);
        HideHeader(fadeOutTime: 0);
        mCameraFlash.Node.Active = true;
        mRobberHolder.SetParent(mPhotoCharacterHolder, stay: true);
        mRobberHolder.Scale = new(kPhotoScale);
        mRobberHolder.Rect!.Position = new(0, 60);
        mCharacterHolder.Active = false;
        foreach (var color in (Color[])[Color.White, new(0, 0, 0), Color.White])
        {
            mCameraFlash.Color = color;
            yield return Wait.Seconds(0.1f);
        }
        mCameraFlash.Node.Active = mCameraFrame.Active = false;
        mPhoto.Active = true;
        mMugShotPhotoCG.Alpha = 0;
        mMugShotPhotoCG.FadeTo(1, kFadeTime);
    }
}
