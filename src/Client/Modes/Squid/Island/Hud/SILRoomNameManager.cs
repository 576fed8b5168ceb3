namespace Client;

/// <summary>The sign with the name of the room that the player is in. It slides away between rooms, and for messages.</summary>
public sealed class SILRoomNameManager : Component
{
    const float kHiddenY = -120, kSlideTime = 0.3f;

    [Field] Label txtRoomName = null!;
    [Field] Node mSign = null!;

    float mShownY, mTargetY = kHiddenY;

    public static SILRoomNameManager? Instance { get; private set; }

    public string sCurrentRoomName { get; private set; } = "";

    protected override void OnCreated()
    {
        Instance = this;
        mShownY = mSign.Rect!.Position.Y;
        mSign.Rect.Position = mSign.Rect.Position with { Y = kHiddenY };
        Texts.Changed += OnLocalize;
    }

    protected override void OnDestroyed()
    {
        Texts.Changed -= OnLocalize;
        if (Instance == this) Instance = null;
    }

    public void UpdateRoomName(string roomName)
    {
        if (roomName == sCurrentRoomName) return;
        sCurrentRoomName = roomName;
        if (roomName.Length == 0) return;
        SetRoomNameText(roomName);
        // The player's figure babbles when it enters a room.
        GameManager.GetInstance().GetMySRPlayerController()?.PlayerVoiceController.PlayRandomGiberrishClip();
    }

    void SetRoomNameText(string roomName) => txtRoomName.Text = roomName.ToUpperInvariant();

    /// <summary>Hides the sign between rooms and during messages. If the sign moved up for a message instead, it could cover the buzzer.</summary>
    protected override void OnFrame()
    {
        bool isHidden = sCurrentRoomName.Length == 0 || SRInGameManager.Instance is { IsSpeaking: true };
        float targetY = isHidden ? kHiddenY : mShownY;
        if (targetY == mTargetY) return;
        mTargetY = targetY;
        Tween.StopAll(mSign);
        mSign.Rect!.SlideTo(x: null, targetY, kSlideTime);
    }

    /// <summary>Makes the next update set the name again, in the new language.</summary>
    void OnLocalize() => sCurrentRoomName = "";
}
