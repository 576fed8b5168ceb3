namespace Client;

/// <summary>Base class for parts of the lobby, which add their listeners only once, however often they are initialised.</summary>
public abstract class BaseGameSessionEventListener : Component
{
    bool didAddListeners;

    protected virtual void AddListeners() { }
    protected virtual void RemoveListeners() { }

    public void CheckAndAddListeners()
    {
        if (didAddListeners) return;
        AddListeners();
        didAddListeners = true;
    }

    public void CheckAndRemoveListeners()
    {
        RemoveListeners();
        didAddListeners = false;
    }
}
