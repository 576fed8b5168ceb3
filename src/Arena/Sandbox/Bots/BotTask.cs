using System.Numerics;
using Engine;
using Maps;

namespace Arena;

/// <summary>Base class for the tasks of bots in the sandbox.</summary>
public abstract class BotTask : TreeTask
{
    Brain? mBrain;
    Agent? mAgent;
    Walking? mWalking;
    WeaponHandler? mWeapon;
    Health? mHealth;
    Vector2? mGoal;
    Vector2 mStep;

    protected Character Me => Brain.Me!;
    protected Brain Brain => mBrain ??= Find<Brain>();
    protected Agent Agent => mAgent ??= Find<Agent>();
    protected Walking Walking => mWalking ??= Find<Walking>();
    protected WeaponHandler Hand => mWeapon ??= Find<WeaponHandler>();
    protected Health Health => mHealth ??= Find<Health>();
    protected MapLayout? Map => Agent.Map;
    protected Vector2 Place => Me.Node.WorldPosition;

    /// <summary>Range of the bot's weapon; 1 if the bot has none.</summary>
    protected float Range => Hand.CurrentWeapon.IsAlive() ? Hand.CurrentWeapon.Range : 1;

    protected static float RandomBetween(float from, float to) => from + App.Random.NextSingle() * (to - from);

    /// <summary>Walks to a place, along a path through the map. The bot stops when the task ends.</summary>
    protected void GoTo(Vector2 place)
    {
        mGoal = place;
        Agent.Destination = place;
    }

    /// <summary>Walks straight in a direction. The bot stops when the task ends.</summary>
    protected void Step(Vector2 way)
    {
        Agent.Destination = null;
        mGoal = null;
        mStep = way;
        Walking.Movement = way;
    }

    public override void OnEnd()
    {
        // Another task may have sent the bot elsewhere already.
        if (mGoal is { } goal && Agent.Destination == goal) Agent.Destination = null;
        if (mStep != Vector2.Zero && Walking.Movement == mStep) Walking.Movement = Vector2.Zero;
        mGoal = null;
        mStep = Vector2.Zero;
    }

    T Find<T>() where T : Component =>
        Node.GetAbove<Character>()?.Node.GetBelow<T>(includeInactive: true) ?? throw new InvalidOperationException($"{Node.Name} has no {typeof(T).Name}");
}
