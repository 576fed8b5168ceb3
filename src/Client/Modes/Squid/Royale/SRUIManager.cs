using Protocol.Rooms;

namespace Client;

/// <summary>Creates the stage of the current round, and controls the camera that shows it.</summary>
public sealed class SRUIManager : Component
{
    const float kIslandSize = 6;

    [Field] Camera m_OrthographicCamera = null!;
    [Field] Node trSR_GAMES_HOLDER = null!;

    Node? mStage;
    Tween? mPan;
    float mMiddleX;

    public static SRUIManager? Instance { get; private set; }

    /// <summary>True once the stages are loaded.</summary>
    public static bool IsReady => SquidRoyaleGameManager.Instance is { dicGameObjectAssets.Count: > 0 };

    protected override void OnCreated()
    {
        Instance = this;
        Screen.Resized += UpdateCameraSize;
    }

    protected override void OnDestroyed()
    {
        Screen.Resized -= UpdateCameraSize;
        if (Instance == this) Instance = null;
    }

    /// <summary>Removes the stage, and resets the camera for the island.</summary>
    public void HideGameMode()
    {
        mPan?.Stop();
        if (mStage.IsAlive()) mStage.Destroy();
        mStage = null;
        m_OrthographicCamera.Node.WorldPosition = default;
        m_OrthographicCamera.Size = kIslandSize;
    }

    /// <summary>
    /// Creates the stage of the current round at a position, and moves the camera there. A stage is never reused, so nothing of an earlier round is left on it.
    /// </summary>
    public void InitGameMode(Vector2 v3CameraPos)
    {
        HideGameMode();
        m_OrthographicCamera.Node.WorldPosition = v3CameraPos;
        mMiddleX = v3CameraPos.X;
        string stageKey = SquidQueries.Now?.Key ?? "";
        if (SquidRoyaleGameManager.Instance?.dicGameObjectAssets.GetValueOrDefault(stageKey) is { } template)
        {
            mStage = template.Make(trSR_GAMES_HOLDER);
            mStage.WorldPosition = v3CameraPos;
            mStage.Active = true;
        }
        UpdateCameraSize();
    }

    /// <summary>Moves the camera sideways, to a distance from the middle of the stage.</summary>
    public Tween Pan(float aside, float time, float delay = 0)
    {
        mPan?.Stop();
        mPan = m_OrthographicCamera.Node.FlyTo(mMiddleX + aside, y: null, time).After(delay).With(Ease.InSine);
        return mPan;
    }

    void UpdateCameraSize()
    {
        if (mStage.IsAlive()) m_OrthographicCamera.Size = StageView.Size * (SquidRound.Current?.ViewScale ?? 1);
    }

    /// <summary>Name of the stage on which a round is played.</summary>
    public static string NameOf(SquidGameType round) => SquidQueries.KindOf(round)?.Stage ?? "";
}
