using System.Collections;
using System.Numerics;
using Engine;

namespace Arena;

/// <summary>Effects that are played together, for example when a character is hit.</summary>
public class Feedbacks : Component
{
    static readonly Curve sVolumeByDistance = new(new(0, 1), new(8, 0.8f), new(22, 0));

    SoundSource? mSource;

    public List<Feedback> List { get; set; } = [];

    /// <summary>Plays the active effects, at a place in the world or, if no place is given, where their nodes are.</summary>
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

    /// <summary>Turns the effects off, so that they don't play by themselves when the node is active again.</summary>
    protected override void OnDisabled()
    {
        foreach (var feedback in List)
        {
            if (feedback.Show.IsAlive()) feedback.Show.Active = false;
            // Particles may be on this very node. Turning it off here would keep it off when its parent is active again.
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
            // Turned off first, so that a node that is still visible starts again.
            feedback.Show.Active = false;
            feedback.Show.Active = true;
            // A node that is shown again stays for its full time.
            Stop(feedback.Hiding);
            if (feedback.Time > 0) feedback.Hiding = Run(HideLater(feedback));
        }
        if (feedback.Particles.IsAlive())
        {
            if (position is { } place && feedback.Particles.Node != Node) feedback.Particles.Node.WorldPosition = place;
            // Particles of an inactive node start when it is activated.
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
            mSource.Group = "effects";
            mSource.Reach = sVolumeByDistance;
            return mSource;
        }
    }
}
