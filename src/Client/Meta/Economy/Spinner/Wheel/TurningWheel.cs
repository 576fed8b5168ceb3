using System.Collections;
using QZ_MiniTasks;

namespace QZ_UIScreens;

/// <summary>A wheel that comes to rest on a piece that was chosen before: it winds up, runs, and slows down long enough to hope.</summary>
public abstract class TurningWheel : Component
{
    const float kWindUp = 12, kWindUpTime = 0.3f, kTurns = 720, kPadding = 0.75f * 0.85f;
    const int kDrift = 40;

    [Field] Node wheelCircle = null!;
    [Field] Node wheelPiecesParent = null!;
    [Field] Node mPegs = null!;
    [Field] Template wheelPieceTemplate = null!;
    [Field] Template mPeg = null!;
    [Field] SpinnerPinScript mPin = null!;
    [Field] SpinnerLightScript mLights = null!;
    [Field] Node mSpinWheelFx = null!;
    [Field] float spinDuration = 6;
    [Field] bool isClockwiseRotation = true;

    readonly List<WheelPiece> wheelPieces = [];

    public bool IsSpinning { get; private set; }

    float pieceAngle => 360f / wheelPieces.Count;

    /// <summary>Turns slowly for ever, as if nobody were looking.</summary>
    public void Drift() => wheelCircle.TurnTo(wheelCircle.Angle - 360, kDrift, wholeTurns: true).With(Ease.Linear).Loop(-1);

    /// <summary>Puts the pieces on the wheel, clockwise from the pointer.</summary>
    protected void Generate(int count, Action<WheelPiece, int> fill)
    {
        foreach (var old in wheelPieces) old.Node.Destroy();
        foreach (var old in mPegs.Children) old.Destroy();
        wheelPieces.Clear();
        mSpinWheelFx.Active = false;
        for (int i = 0; i < count; i++) fill(DrawPiece(i, count), i);
    }

    WheelPiece DrawPiece(int index, int count)
    {
        var piece = wheelPieceTemplate.Make(wheelPiecesParent).Get<WheelPiece>()!;
        wheelPieces.Add(piece);
        piece.Place(index, count);
        mPeg.Make(mPegs).Angle = -360f / count * (index + 0.5f);
        return piece;
    }

    /// <summary>Over when the piece lies under the pointer. A second turn at the same time does nothing.</summary>
    protected IEnumerator TurnTo(int place, Action? onEnd)
    {
        if (IsSpinning) yield break;
        IsSpinning = true;
        mLights.IsRunning = true;
        Tween.StopAll(wheelCircle);
        float way = isClockwiseRotation ? -1 : 1, spread = pieceAngle / 2 * kPadding;
        yield return wheelCircle.TurnTo(wheelCircle.Angle - way * kWindUp, kWindUpTime, wholeTurns: true);
        float rest = RestAngle(place, wheelPieces.Count, isClockwiseRotation, (App.Random.NextSingle() * 2 - 1) * spread);
        wheelCircle.Angle = (wheelCircle.Angle % 360 + 360) % 360;
        int passed = PegsPassed;
        yield return wheelCircle.TurnTo(rest, spinDuration, wholeTurns: true).With(Ease.OutCirc).OnStep(() =>
        {
            if (PegsPassed == passed) return;
            passed = PegsPassed;
            QZ_SoundManager.Instance.PlayAudioClip("Wheel_Tick");
            mPin.Flick(isClockwiseRotation);
        });
        (IsSpinning, mLights.IsRunning) = (false, false);
        Safely.Call(onEnd);
        Run(ZoomInRewardedItem(wheelPieces[place]));
    }

    /// <summary>Above its neighbours; then the wheel itself cheers.</summary>
    IEnumerator ZoomInRewardedItem(WheelPiece piece)
    {
        piece.Node.Index = int.MaxValue;
        yield return piece.ZoomIn();
        mSpinWheelFx.Active = true;
    }

    /// <summary>
    /// Where the circle stops so that the piece lies under the pointer, up to <paramref name="aside"/> degrees beside its middle; two whole turns further on.
    /// </summary>
    internal static float RestAngle(int place, int count, bool isClockwise, float aside) => 360f / count * place + (isClockwise ? -kTurns : kTurns) + aside;

    int PegsPassed => (int)MathF.Floor(wheelCircle.Angle / pieceAngle + 0.5f);
}
