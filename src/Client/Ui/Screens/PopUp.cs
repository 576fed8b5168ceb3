using QZ_MiniTasks;

namespace Client;

/// <summary>Base class for screens and popups on the screen stack.</summary>
/// <remarks>
/// A subclass must call <see cref="PushFinished"/> once for each <see cref="OnPush"/>, and <see cref="PopFinished"/> once for each <see cref="OnPop"/>:
/// at once, or when its animation has ended. Until then the next screens wait in the queue.
/// </remarks>
public abstract class PopUp : Component
{
    public delegate void PopUpDelegate(PopUp screen);

    /// <summary>The animation that a screen opens with: it comes out to the player.</summary>
    internal const string kOpening = "POPOUT";

    /// <summary>The animation that a screen closes with: it goes back in.</summary>
    internal const string kClosing = "POPIN";

    /// <summary>True to hide the screen when it closes and show it again later, instead of creating it anew.</summary>
    [Field] public bool keepCached;

    /// <summary>True to show the shared background right below the screen.</summary>
    [Field] public bool showBg;

    /// <summary>True to use <see cref="overrideSortValue"/> as the sorting order, instead of placing the screen above those opened before it.</summary>
    [Field] public bool overrideManagedSorting;
    [Field] public int overrideSortValue;
    [Field] public string tutorialScreenKey = "";
    [Field] public Animator? anime;

    public event PopUpDelegate? onPushFinished;
    public event PopUpDelegate? onPopFinished;

    /// <summary>Called once when the screen has closed, for whatever reason.</summary>
    internal Action? Closed;

    public Id id { get; set; } = null!;
    public string PrefabName { get; set; } = "";

    /// <summary>True while notifications, such as requests from friends, have to wait.</summary>
    public virtual bool HoldsNotifications => false;

    /// <summary>True if another screen can replace this one. Most alerts stay open until they are answered.</summary>
    public virtual bool IsReplaceable => true;

    /// <summary>True while the screen shows the end of a match and continues by itself. The back key then doesn't ask whether to quit.</summary>
    public virtual bool ContinuesByItself => false;

    public void Setup(Id id, string prefabName)
    {
        this.id = id;
        PrefabName = prefabName;
        if (Node.Get<Canvas>() == null) Node.Add<Canvas>();
        OnSetup();
    }

    /// <summary>Called once, when the screen is created.</summary>
    public virtual void OnSetup() { }

    /// <summary>Called each time the screen opens. The data is empty if the caller has given none.</summary>
    public abstract void OnPush(Data data);
    public abstract void OnPop();

    /// <summary>
    /// Called when the screen has opened or the one above it closes, if no other one is waiting to open or close. Not called if
    /// <see cref="UIManager.CloseScreenById"/> removes the one above.
    /// </summary>
    public virtual void OnFocus() { }
    public virtual void OnFocusLost() { }

    /// <summary>Called in place of <see cref="OnPush"/> if the screen is already open.</summary>
    public virtual void OnRefresh(Data data) { }

    public void PushFinished()
    {
        // During a match, the game mustn't freeze while the images of a popup are loading.
        if (!StopsPlayers && MatchFamilies.Current?.IsInMatch == true) Appear();
        else Renderer.HoldUntilWhole(Appear);
        onPushFinished?.Invoke(this);
    }

    /// <summary>True if nobody can move while the screen is open. It then waits for its images even during a match.</summary>
    protected virtual bool StopsPlayers => false;

    /// <summary>Plays the opening animation. Called just before the screen becomes visible.</summary>
    protected virtual void Appear()
    {
        if (!anime.IsAlive()) return;
        anime.Play(kOpening);
        PlayAttentionSound();
    }

    /// <summary>Plays a sound that draws attention to the screen, unless another sound has just been heard.</summary>
    protected static void PlayAttentionSound() => QZ_SoundManager.Instance.PlayUnlessHeard("Hint_Slide");

    public void PopFinished() => onPopFinished?.Invoke(this);

    /// <summary>Identifies a screen. Ids with the same name are equal.</summary>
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

    /// <summary>Named values that are passed to a screen when it opens.</summary>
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

        /// <summary>Returns false only if the key is missing. Throws an exception if the value has another type.</summary>
        public bool TryGet<T>(string key, out T? datum)
        {
            datum = default;
            if (!_data.TryGetValue(key, out var value)) return false;
            datum = value switch
            {
                T fitting => fitting,
                // Only if the type allows null.
                null when default(T) is null => default,
                _ => throw WrongType<T>(key),
            };
            return true;
        }

        static InvalidCastException WrongType<T>(string key) => new($"[QZ_UI.Data] Could not cast data object '{key}' to type '{typeof(T).Name}'");
    }
}
