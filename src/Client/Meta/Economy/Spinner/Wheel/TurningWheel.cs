using System.Collections;
using QZ_MiniTasks;

namespace QZ_UIScreens;

/// <summary>Base class for wheels that stop at a piece chosen in advance. They wind up, spin and slow down.</summary>
public abstract class TurningWheel : Component
{
    const float kWindUpAngle = 12, kWindUpTime = 0.3f, kFullTurnsAngle = 720;

    /// <summary>
    /// Share of a piece's width, around its middle, in which the pointer can come to rest. A quarter of the width is padding, and 85 % of the rest is used.
    /// </summary>
    const float kStopRange = 0.75f * 0.85f;
    const int kDriftTurnTime = 40;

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

    /// <summary>Turns the wheel slowly until it is spun.</summary>
    public void Drift() => wheelCircle.TurnTo(wheelCircle.Angle - 360, kDriftTurnTime, wholeTurns: true).With(Ease.Linear).Loop(times: -1);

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

    /// <summary>Spins the wheel until the piece is under the pointer. Does nothing if the wheel is already spinning.</summary>
    protected IEnumerator TurnTo(int place, Action? onEnd)
    {
        if (IsSpinning) yield break;
        IsSpinning = true;
        mLights.IsRunning = true;
        Tween.StopAll(wheelCircle);
        float direction = isClockwiseRotation ? -1 : 1;
        float maxAside = pieceAngle / 2 * kStopRange;
        yield return wheelCircle.TurnTo(wheelCircle.Angle - direction * kWindUpAngle, kWindUpTime, wholeTurns: true);
        float aside = (App.Random.NextSingle() * 2 - 1) * maxAside;
        float rest = RestAngle(place, wheelPieces.Count, isClockwiseRotation, aside);
        // Drops the full turns of earlier spins, since the new angle doesn't include them.
        wheelCircle.Angle = (wheelCircle.Angle % 360 + 360) % 360;
        int passed = PegsPassed;
        yield return wheelCircle.TurnTo(rest, spinDuration, wholeTurns: true).With(Ease.OutCirc).OnStep(() =>
        {
            if (PegsPassed == passed) return;
            passed = PegsPassed;
            QZ_SoundManager.Instance.PlayAudioClip("Wheel_Tick");
            mPin.Flick(isClockwiseRotation);
        });
        IsSpinning = false;
        mLights.IsRunning = false;
        Safely.Call(onEnd);
        Run(ZoomInRewardedItem(wheelPieces[place]));
    }

    /// <summary>Enlarges the piece in front of its neighbours, and then shows the wheel's effect.</summary>
    IEnumerator ZoomInRewardedItem(WheelPiece piece)
    {
        piece.Node.Index = int.MaxValue;
        yield return piece.ZoomIn();
        mSpinWheelFx.Active = true;
    }

    /// <summary>Angle at which the wheel stops, including two full turns.</summary>
    /// <param name="aside">Degrees between the pointer and the middle of the piece.</param>
    internal static float RestAngle(int place, int count, bool isClockwise, float aside)
    {
        float fullTurns = isClockwise ? -kFullTurnsAngle : kFullTurnsAngle;
        return 360f / count * place + fullTurns + aside;
    }

    /// <summary>
    /// Number of pegs that have passed the pointer, counted up or down by the direction. The pegs stand between the pieces, half a piece from their middles.
    /// </summary>
    int PegsPassed => (int)MathF.Floor(wheelCircle.Angle / pieceAngle + 0.5f);
}
