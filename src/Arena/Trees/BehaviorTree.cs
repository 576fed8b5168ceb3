using System.Globalization;
using Engine;

namespace Arena;

/// <summary>Controls a bot by a behaviour tree from <c>content/trees</c>.</summary>
public class BehaviorTree : Component
{
    readonly Dictionary<string, SharedVariable> mVariables = [];
    TreeTask? mRoot;
    bool mFinished;
    double mNextTick;

    /// <summary>Name of the file in <c>content/trees</c>.</summary>
    public string Data
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            mRoot?.End();
            mRoot = null;
        }
    } = "";

    /// <summary>Seconds between two ticks of a tree, for all trees; 0 for a tick in each frame.</summary>
    public static float Interval { get; set; }

    public SharedVariable? Variable(string name)
    {
        Load();
        return mVariables.GetValueOrDefault(name);
    }

    public void Set<T>(string name, T value)
    {
        Load();
        if (!mVariables.TryGetValue(name, out var variable))
        {
            variable = new SharedVariable<T> { Name = name };
            mVariables[name] = variable;
        }
        if (variable is SharedVariable<T> same) same.Value = value;
        // The tree may use another type of number.
        else variable.Boxed = value is IConvertible ? Convert.ChangeType(value, variable.ValueType, CultureInfo.InvariantCulture) : value;
    }

    // The tasks are reset only when the tree repeats, not when it is enabled again.
    protected override void OnEnabled() => mFinished = false;

    protected override void OnFrame()
    {
        if (Clock.Now < mNextTick) return;
        mNextTick = Clock.Now + Interval;
        Load();
        if (mRoot is null) return;
        if (mFinished) mRoot.Reset();
        mFinished = mRoot.Tick() != TreeStatus.Running;
    }

    protected override void OnDisabled() => mRoot?.End();

    internal SharedVariable VariableFor(string name, Type type)
    {
        if (!mVariables.TryGetValue(name, out var variable))
        {
            variable = (SharedVariable)Activator.CreateInstance(type)!;
            variable.Name = name;
            mVariables[name] = variable;
        }
        return type.IsInstanceOfType(variable) ? variable : throw new InvalidDataException($"${name} is {variable.ValueType.Name} elsewhere");
    }

    /// <summary>Reads the tree if that hasn't happened yet. Call this in advance: the first tick would otherwise hold up its frame.</summary>
    public void Load()
    {
        if (mRoot is not null || Data == "") return;
        if (ContentFiles.Find(Data, "trees") is not { } file)
        {
            Log.Once($"There is no tree {Data}");
            return;
        }
        Grow(File.ReadAllText(file), Data);
    }

    /// <summary>Creates the tree from its text, and ends the one before. <paramref name="name"/> is shown in error messages.</summary>
    internal void Grow(string text, string name)
    {
        mRoot?.End();
        mRoot = TreeReader.Read(text, name, this);
    }
}
