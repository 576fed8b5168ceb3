using System.Collections;
using System.Numerics;
using Engine;

namespace Arena;

/// <summary>A bundle of effects for one moment of the match.</summary>
public class Feedbacks : Component
{
    static readonly Curve sReach = new(new(0, 1), new(8, 0.8f), new(22, 0));

    SoundSource? mSource;

    public List<Feedback> List { get; set; } = [];

    /// <summary>At a place of the world, else where its parts stand.</summary>
    public void Play(Vector2? position = null)
    {
        if (!Node.IsActive) return;
        foreach (var feedback in List)
        {
            if (!feedback.Active) continue;
            if (feedback.Delay > 0) Run(PlayLater(feedback, position));
            else Play(feedback, position);
        }
    }

    public void Stop()
    {
        StopRoutines();
        foreach (var feedback in List)
        {
            if (feedback.Show.IsAlive()) feedback.Show.Active = false;
            if (feedback.Particles.IsAlive()) feedback.Particles.Stop();
        }
        if (mSource.IsAlive()) mSource.Stop();
    }

    /// <summary>What comes out of its pool again must not go off by itself.</summary>
    protected override void OnDisabled()
    {
        foreach (var feedback in List)
        {
            if (feedback.Show.IsAlive()) feedback.Show.Active = false;
            if (feedback.Particles.IsAlive() && feedback.Particles.Node != Node) feedback.Particles.Node.Active = false;
        }
    }

    IEnumerator PlayLater(Feedback feedback, Vector2? position)
    {
        yield return Wait.Seconds(feedback.Delay);
        Play(feedback, position);
    }

    void Play(Feedback feedback, Vector2? position)
    {
        if (feedback.Show.IsAlive())
        {
            if (position is { } place) feedback.Show.WorldPosition = place;
            feedback.Show.Active = false;
            feedback.Show.Active = true;
            // what is shown anew lasts its whole time again
            Stop(feedback.Hiding);
            if (feedback.Time > 0) feedback.Hiding = Run(HideLater(feedback));
        }
        if (feedback.Particles.IsAlive())
        {
            if (position is { } place && feedback.Particles.Node != Node) feedback.Particles.Node.WorldPosition = place;
            // one that waits switched off does not go off when it is made
            if (feedback.Particles.Node.Active) feedback.Particles.Play();
            else feedback.Particles.Node.Active = true;
        }
        if (feedback.Sound is not null) Source.PlayOver(feedback.Sound);
        if (feedback.Shake > 0) FollowCamera.Shake(Node.WorldPosition, feedback.Shake, feedback.Time);
    }

    static IEnumerator HideLater(Feedback feedback)
    {
        yield return Wait.Seconds(feedback.Time);
        if (feedback.Show.IsAlive()) feedback.Show.Active = false;
    }

    SoundSource Source
    {
        get
        {
            if (mSource.IsAlive()) return mSource;
            mSource = Node.Add<SoundSource>();
            (mSource.Group, mSource.Reach) = ("effects", sReach);
            return mSource;
        }
    }
}
