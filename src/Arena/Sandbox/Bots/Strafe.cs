using System.Numerics;
using Engine;
using Maps;

namespace Arena;

/// <summary>Moves sideways round the enemy, nearer or farther away if needed, and avoids walls.</summary>
public sealed class Strafe : BotTask
{
    /// <summary>Distance ahead that must be free, in units.</summary>
    const float kLookAhead = 1.1f;

    /// <summary>Distance to keep from obstacles while strafing, in units.</summary>
    const float kClearance = Obstacles.Clearance * 0.8f;

    double mUntil, mTurnAt, mStandsUntil;
    /// <summary>1 to move to the bot's left, -1 to its right.</summary>
    float mSide = 1;

    public float Seconds { get; set; } = 2.5f;
    /// <summary>Least distance from the enemy, as a share of the weapon's range.</summary>
    public float Near { get; set; } = 0.45f;
    /// <summary>Greatest distance from the enemy, as a share of the weapon's range.</summary>
    public float Far { get; set; } = 0.8f;

    public override void OnStart()
    {
        mUntil = Clock.Now + RandomBetween(0.7f, 1.3f) * Seconds;
        mSide = App.Random.Next(2) == 0 ? -1 : 1;
        mTurnAt = Clock.Now + RandomBetween(0.5f, 1.3f);
    }

    public override TreeStatus OnUpdate()
    {
        if (Brain.Enemy is null) return TreeStatus.Failure;
        if (Clock.Now >= mUntil) return TreeStatus.Success;
        var toEnemy = Brain.EnemyPlace - Place;
        var distance = toEnemy.Length();
        if (distance < 0.01f) return TreeStatus.Success;
        if (Clock.Now >= mTurnAt)
        {
            mTurnAt = Clock.Now + RandomBetween(0.45f, 1.4f);
            mSide = -mSide;
            // Now and then the bot stands still for a moment.
            mStandsUntil = App.Random.NextSingle() < 0.15f ? Clock.Now + RandomBetween(0.1f, 0.35f) : 0;
        }
        bool isStanding = Clock.Now < mStandsUntil;
        Step(isStanding ? Vector2.Zero : ChooseStep(toEnemy / distance, distance));
        return TreeStatus.Running;
    }

    /// <summary>Returns the direction in which to move. If the bot's side is blocked, the bot changes to the other one.</summary>
    /// <param name="way">Direction to the enemy, with a length of 1.</param>
    Vector2 ChooseStep(Vector2 way, float distance)
    {
        var side = new Vector2(-way.Y, way.X) * mSide;
        // Part of the step that leads towards the enemy or, if negative, away from it.
        var pull = 0f;
        if (distance > Range * Far) pull = 0.8f;
        else if (distance < Range * Near) pull = -0.8f;

        var step = Vector2.Normalize(side + way * pull);
        if (IsFree(step)) return step;

        mSide = -mSide;
        mTurnAt = Clock.Now + RandomBetween(0.5f, 1.3f);
        var stepToOtherSide = Vector2.Normalize(-side + way * pull);
        if (IsFree(stepToOtherSide)) return stepToOtherSide;

        // Both sides are blocked, so the bot goes straight towards the enemy or away from it.
        return IsFree(way) ? way : -way;
    }

    bool IsFree(Vector2 way)
    {
        if (Map is not { } map || map.Obstacles.CanWalk(Place, Place + way * kLookAhead, kClearance)) return true;
        // A bot that is stuck in an obstacle may walk anywhere.
        return !map.Obstacles.IsFree(Place, kClearance);
    }
}
