using Protocol.Rooms;

namespace Client;

/// <summary>Puts up the stage of the round that is played, wherever it belongs, and points the camera at it.</summary>
public sealed class SRUIManager : Component
{
    const float kIslandSize = 6;

    [Field] Camera m_OrthographicCamera = null!;
    [Field] Node trSR_GAMES_HOLDER = null!;

    Node? mStage;
    Tween? mPan;
    float mMiddle;

    public static SRUIManager? Instance { get; private set; }

    /// <summary>All stages are there.</summary>
    public static bool IsReady => SquidRoyaleGameManager.Instance is { dicGameObjectAssets.Count: > 0 };

    protected override void OnCreated()
    {
        Instance = this;
        Screen.Resized += Size;
    }

    protected override void OnDestroyed()
    {
        Screen.Resized -= Size;
        if (Instance == this) Instance = null;
    }

    public void HideGameMode()
    {
        mPan?.Stop();
        if (mStage.IsAlive()) mStage.Destroy();
        mStage = null;
        m_OrthographicCamera.Node.WorldPosition = default;
        m_OrthographicCamera.Size = kIslandSize;
    }

    /// <summary>A stage is made anew each time, so nothing of an earlier game is left on it.</summary>
    public void InitGameMode(Vector2 v3CameraPos)
    {
        HideGameMode();
        m_OrthographicCamera.Node.WorldPosition = v3CameraPos;
        mMiddle = v3CameraPos.X;
        if (SquidRoyaleGameManager.Instance?.dicGameObjectAssets.GetValueOrDefault(KeyOf(GameManager.GetInstance().GameData.Game)) is { } template)
        {
            mStage = template.Make(trSR_GAMES_HOLDER);
            mStage.WorldPosition = v3CameraPos;
            mStage.Active = true;
        }
        Size();
    }

    /// <summary>Looks aside from the middle of the stage; 0 is back again.</summary>
    public Tween Pan(float aside, float time, float delay = 0)
    {
        mPan?.Stop();
        return mPan = m_OrthographicCamera.Node.FlyTo(mMiddle + aside, null, time).After(delay).With(Ease.InSine);
    }

    void Size()
    {
        if (mStage.IsAlive()) m_OrthographicCamera.Size = StageView.Size * (SquidRound.Current?.Distance ?? 1);
    }

    static string KeyOf(Game? room) => (room is null ? null : SquidQuestions.KindOf(room.CurrentSquidGame))?.Key ?? "";

    /// <summary>The stage on which a round is played.</summary>
    public static string NameOf(SquidGameType round) => SquidQuestions.KindOf(round)?.Stage ?? "";
}
