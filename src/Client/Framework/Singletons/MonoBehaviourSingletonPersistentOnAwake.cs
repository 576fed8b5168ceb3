namespace Client;

/// <summary>A component that exists once: the first that a scene brings stays, later ones end with their node.</summary>
public abstract class MonoBehaviourSingletonPersistentOnAwake<T> : Component where T : Component
{
    public static T? Instance
    {
        get => field.IsAlive() ? field : null;
        private set;
    }

    protected override void OnCreated()
    {
        if (Instance != null)
        {
            Node.Destroy();
            return;
        }
        Instance = (T)(Component)this;
        Node.Lasts = true;
    }
}
