using QZ_MiniTasks;

namespace Client;

/// <summary>A screen or popup on the screen stack.</summary>
/// <remarks>
/// After each <see cref="OnPush"/> it calls <see cref="PushFinished"/> once, after each <see cref="OnPop"/>
/// <see cref="PopFinished"/>, at once or when its animation is over: until then no other screen opens or closes.
/// </remarks>
public abstract class PopUp : Component
{
    public delegate void PopUpDelegate(PopUp screen);

    /// <summary>The animation that a screen opens with.</summary>
    internal const string kOpening = "POPOUT";

    /// <summary>The animation that a screen closes with.</summary>
    internal const string kClosing = "POPIN";

    /// <summary>Popped, it is hidden and shown again instead of made anew.</summary>
    [Field] public bool keepCached;

    /// <summary>The shared background lies right below it.</summary>
    [Field] public bool showBg;

    /// <summary>It lies at <see cref="overrideSortValue"/> instead of above what was opened before.</summary>
    [Field] public bool overrideManagedSorting;
    [Field] public int overrideSortValue;
    [Field] public string tutorialScreenKey = "";
    [Field] public Animator? anime;

    public event PopUpDelegate? onPushFinished;
    public event PopUpDelegate? onPopFinished;

    /// <summary>It has been taken away, by whatever way.</summary>
    internal Action? Left;

    public Id id { get; set; } = null!;
    public string PrefabName { get; set; } = "";

    /// <summary>It asks or tells something of its own: what friends want waits until it has.</summary>
    public virtual bool WantsQuiet => false;

    /// <summary>It goes when another screen is to take the place of the one in front.</summary>
    public virtual bool MakesRoom => true;

    /// <summary>It tells how a match ended and goes on by itself: nobody is asked meanwhile whether he wants to quit.</summary>
    public virtual bool PlaysOn => false;

    public void Setup(Id id, string prefabName)
    {
        (this.id, PrefabName) = (id, prefabName);
        if (Node.Get<Canvas>() == null) Node.Add<Canvas>();
        OnSetup();
    }

    /// <summary>Once, when the screen is made.</summary>
    public virtual void OnSetup() { }

    /// <summary>Each time it is opened; the data is empty if the caller gave none.</summary>
    public abstract void OnPush(Data data);
    public abstract void OnPop();

    /// <summary>It is on top and nothing waits to open or close.</summary>
    public virtual void OnFocus() { }
    public virtual void OnFocusLost() { }

    /// <summary>Somebody asked for it while it was open.</summary>
    public virtual void OnRefresh(Data data) { }

    public void PushFinished()
    {
        // a fight must not stand still for a banner
        if (!StopsPlay && MatchFamilies.Current?.IsInMatch == true) Appear();
        else Renderer.HoldUntilWhole(Appear);
        onPushFinished?.Invoke(this);
    }

    /// <summary>Nobody moves beneath it, so it may come when it is whole, in a match as well.</summary>
    protected virtual bool StopsPlay => false;

    /// <summary>Just before it is seen.</summary>
    protected virtual void Appear()
    {
        if (!anime.IsAlive()) return;
        anime.Play(kOpening);
        MakeHeard();
    }

    /// <summary>Whoever looks elsewhere hears that something has come.</summary>
    protected static void MakeHeard() => QZ_SoundManager.Instance.PlayUnlessHeard("Hint_Slide");

    public void PopFinished() => onPopFinished?.Invoke(this);

    /// <summary>Which screen it is; equal by name.</summary>
    public sealed class Id(string name, string? defaultPrefabName = null)
    {
        public readonly string name = name;
        public readonly string? defaultPrefabName = defaultPrefabName;

        public static bool operator ==(Id? a, Id? b) => a is null ? b is null : a.Equals(b);
        public static bool operator !=(Id? a, Id? b) => !(a == b);
        public override bool Equals(object? other) => other is Id id && id.name == name;
        public override int GetHashCode() => name.GetHashCode(StringComparison.Ordinal);
        public override string ToString() => name;
    }

    /// <summary>What a screen is given when it opens.</summary>
    public sealed class Data
    {
        readonly Dictionary<string, object?> _data;

        public Data() => _data = [];
        public Data(int capacity) => _data = new(capacity);

        public object? this[string key]
        {
            get => Get(key);
            init => Add(key, value);
        }

        public void Add(string key, object? data) => _data.Add(key, data);

        public bool ContainsKey(string key) => _data.ContainsKey(key);

        public bool TryGet(string key, out object? datum) => _data.TryGetValue(key, out datum);

        public object? Get(string key) => _data.TryGetValue(key, out var datum)
            ? datum
            : throw new KeyNotFoundException($"[QZ_UI.Data] No object found for key '{key}'");

        public T? Get<T>(string key) => Get(key) switch
        {
            null => default,
            T datum => datum,
            _ => throw WrongType<T>(key),
        };

        /// <summary>False only when the key is missing; a value of another type is a mistake of the caller.</summary>
        public bool TryGet<T>(string key, out T? datum)
        {
            datum = default;
            if (!_data.TryGetValue(key, out var value)) return false;
            if (value is T fitting) datum = fitting;
            else if (value != null || default(T) != null) throw WrongType<T>(key);
            return true;
        }

        static InvalidCastException WrongType<T>(string key) => new($"[QZ_UI.Data] Could not cast data object '{key}' to type '{typeof(T).Name}'");
    }
}
