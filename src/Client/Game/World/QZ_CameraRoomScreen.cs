using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>Looks through the cameras of the map, one after the other.</summary>
public sealed class QZ_CameraRoomScreen : PopUp
{
    [Field] List<Button> mCameraNumberTxt = [];
    [Field] Button mCloseBtn = null!;
    [Field] Label mRoomName = null!;

    static GameManager Game => GameManager.GetInstance();

    public override void OnSetup()
    {
        mCloseBtn.Tapped += HideCameraRoomScreen;
        for (int i = 0; i < mCameraNumberTxt.Count; i++)
        {
            int number = i;
            mCameraNumberTxt[i].Text = string.Create(CultureInfo.InvariantCulture, $"{ScriptLocalization.Get("CAMERA")} {i + 1}");
            mCameraNumberTxt[i].Tapped += () => LookThrough(number);
        }
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        Game.PlayerCanvasMode = PlayerCanvasMode.InCam_AdminUI_Emergency;
        LookThrough(0);
    }

    public override void OnPop() => PopFinished();

    protected override void OnDisabled()
    {
        MatchFamilies.Current?.LookFrom(null);
        if (Game.PlayerCanvasMode == PlayerCanvasMode.InCam_AdminUI_Emergency) Game.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
    }

    /// <summary>The keys 1 to 4 do as well.</summary>
    protected override void OnFrame()
    {
        for (int i = 0; i < mCameraNumberTxt.Count; i++)
            if (Keys.WentDown($"{i + 1}")) LookThrough(i);
    }

    void LookThrough(int number)
    {
        var places = MapThings.Layout?.Cameras ?? [];
        for (int i = 0; i < mCameraNumberTxt.Count; i++)
        {
            mCameraNumberTxt[i].Node.Active = i < Math.Max(1, places.Length);
            mCameraNumberTxt[i].Style = i == number ? "secondary" : "quiet";
        }
        if (number >= places.Length) return;
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ClickDefault);
        mRoomName.Text = MapThings.RoomAt(places[number].At) is { } room ? QZ_UtilityClass.GetRoomName(room.Id).ToUpperInvariant() : "";
        MatchFamilies.Current?.LookFrom(places[number].At);
    }

    void HideCameraRoomScreen()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
        UIManager.Instance.CloseScreen(ScreenId.CameraRoomPopupId);
    }
}
