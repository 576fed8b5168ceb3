using System.Globalization;
using Maps;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Shows what the cameras of the map see, one at a time.</summary>
public sealed class QZ_CameraRoomScreen : PopUp
{
    const float kRowWidth = 1860, kGap = 12, kMaxWidth = 300;
    static readonly string[] sKeys = ["1", "2", "3", "4", "5", "6", "7", "8", "9", "0"];

    [Field] List<Button> mCameraNumberTxt = [];
    [Field] Button mCloseBtn = null!;
    [Field] Label mRoomName = null!;

    static GameManager Game => GameManager.GetInstance();
    static MapFrame[] Places => MapThings.Layout?.Cameras ?? [];

    public override void OnSetup()
    {
        mCloseBtn.Tapped += HideCameraRoomScreen;
        for (int i = 0; i < mCameraNumberTxt.Count; i++)
        {
            int number = i;
            mCameraNumberTxt[i].Text = string.Create(CultureInfo.InvariantCulture, $"{QZ_UI_Screen_Strings.CAMERA} {i + 1}");
            mCameraNumberTxt[i].Tapped += () => LookThrough(number);
        }
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        Game.HoldMe(this, PlayerCanvasMode.InCam_AdminUI_Emergency);
        ShowCameraRoomScreen();
    }

    void ShowCameraRoomScreen()
    {
        ShowSwitches(Math.Clamp(Places.Length, 1, mCameraNumberTxt.Count));
        LookThrough(0);
    }

    public override void OnPop() => PopFinished();

    protected override void OnDisabled()
    {
        MatchFamilies.Current?.LookFrom(camera: null);
        Game.ReleaseMe(this);
    }

    /// <summary>Selects a camera with the number keys from 1 to 9, or the tenth with 0.</summary>
    protected override void OnFrame()
    {
        for (int i = 0; i < mCameraNumberTxt.Count; i++)
            if (Keys.WentDown(sKeys[i])) LookThrough(i);
    }

    /// <summary>Shows one switch for each camera of the map, all in one row.</summary>
    void ShowSwitches(int count)
    {
        // Each switch has a gap after it, except for the last one.
        float widthWithGap = (kRowWidth + kGap) / count;
        float width = MathF.Min(kMaxWidth, widthWithGap - kGap);
        foreach (var (index, button) in mCameraNumberTxt.Index())
        {
            button.Node.Active = index < count;
            button.Node.Rect!.Size = button.Node.Rect.Size with { X = width };
        }
    }

    void LookThrough(int number)
    {
        if (number >= Places.Length || MatchFamilies.Current is not { } family) return;
        for (int i = 0; i < mCameraNumberTxt.Count; i++) mCameraNumberTxt[i].Style = i == number ? "secondary" : "quiet";
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        mRoomName.Text = QZ_UtilityClass.GetRoomName(Places[number].Room).ToUpperInvariant();
        family.LookFrom(Places[number]);
        // The player doesn't move here, but must not count as idle.
        Game.SFS.UpdateActiveStatus(true);
    }

    void HideCameraRoomScreen()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
        UIManager.Instance.CloseScreen(ScreenId.CameraRoomPopupId);
    }
}
