namespace Client;

/// <summary>A sign with the name of the room in which I am. Between rooms it slides away, and so it does for messages.</summary>
public sealed class SILRoomNameManager : Component
{
    const float kAway = -120, kRoomTime = 0.3f;

    [Field] Label txtRoomName = null!;
    [Field] Node mSign = null!;

    float mStands, mGoal = kAway;

    public static SILRoomNameManager? Instance { get; private set; }

    public string sCurrentRoomName { get; private set; } = "";

    protected override void OnCreated()
    {
        Instance = this;
        mStands = mSign.Rect!.Position.Y;
        mSign.Rect.Position = mSign.Rect.Position with { Y = kAway };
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
        GameManager.GetInstance().GetMySRPlayerController()?.PlayerVoiceController.PlayRandomGiberrishClip();
    }

    void SetRoomNameText(string roomName) => txtRoomName.Text = roomName.ToUpperInvariant();

    /// <summary>Above a message it would hide the buzzer from whoever stands north of it.</summary>
    protected override void OnFrame()
    {
        float goal = sCurrentRoomName.Length == 0 || SRInGameManager.Instance is { IsSpeaking: true } ? kAway : mStands;
        if (goal == mGoal) return;
        mGoal = goal;
        Tween.StopAll(mSign);
        mSign.Rect!.SlideTo(null, goal, kRoomTime);
    }

    /// <summary>The next look names the room anew.</summary>
    void OnLocalize() => sCurrentRoomName = "";
}
