/*
 * Shows what the map's cameras see by rendering each into a texture of its own, which one of the
 * popup's images displays. OnPush sets the canvas mode and builds the cameras; OnDisabled undoes
 * both, using the nodes remembered in mCameras.
 */
using System.Globalization;
using Protocol.Rooms;
using QZ_MiniTasks;

namespace Client;

/// <summary>What the cameras of the map see, all at once.</summary>
public sealed class QZ_CameraRoomScreen : PopUp
{
    const int kWidth = 640, kHeight = 360;

    [Field] List<Image> mViews = [];
    [Field] List<Label> mCameraNumberTxt = [];
    [Field] Button mCloseBtn = null!;

    /// <summary>
    /// Nodes created for the current showing; they hang under the scene's node, not this popup's,
    /// so OnDisabled must destroy them itself.
    /// </summary>
    readonly List<Node> mCameras = [];

    static GameManager Game => GameManager.GetInstance();

    public override void OnSetup()
    {
        mCloseBtn.Tapped += HideCameraRoomScreen;
        for (int i = 0; i < mCameraNumberTxt.Count; i++)
            mCameraNumberTxt[i].Text = string.Create(CultureInfo.InvariantCulture, $"{ScriptLocalization.Get("CAMERA")} {i + 1}");
    }

    public override void OnPush(Data data)
    {
        PushFinished();
        Game.PlayerCanvasMode = PlayerCanvasMode.InCam_AdminUI_Emergency;
        ShowCameraRoomScreen();
    }

    public override void OnPop() => PopFinished();

    protected override void OnDisabled()
    {
        foreach (var camera in mCameras) camera.Destroy();
        mCameras.Clear();
        // Resets the mode only if it is still the one set in OnPush, so a mode set since then
        // survives.
        if (Game.PlayerCanvasMode == PlayerCanvasMode.InCam_AdminUI_Emergency) Game.PlayerCanvasMode = PlayerCanvasMode.eInGameMap;
    }

    void ShowCameraRoomScreen()
    {
        var places = MapThings.Layout?.Cameras ?? [];
        for (int i = 0; i < mViews.Count; i++)
        {
            // Views without a camera are hidden: with four views and three places, index 3 goes
            // dark. Places beyond the last view get no camera.
            mViews[i].Node.Active = i < places.Length;
            if (i >= places.Length) continue;
            var picture = new Texture(kWidth, kHeight);
            mViews[i].Sprite = new Sprite(picture);
            var eye = new Node("Camera", GameSceneManager.Instance?.Node) { WorldPosition = places[i].At };
            var camera = eye.Add<Camera>();
            (camera.Size, camera.Target) = (places[i].Size, picture);
            mCameras.Add(eye);
        }
    }

    void HideCameraRoomScreen()
    {
        QZ_SoundManager.Instance.PlayAudioClip(AudioClipHandler.ButtonClickClip);
        UIManager.Instance.CloseScreen(ScreenId.CameraRoomPopupId);
    }
}
