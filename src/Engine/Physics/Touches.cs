using nkast.Aether.Physics2D.Dynamics;

namespace Engine;

/// <summary>Keeps track of touching colliders, and calls the callbacks of both sides when a touch begins, lasts and ends.</summary>
sealed class Touches
{
    sealed class Touch
    {
        public Collider A = null!, B = null!;
        public bool Trigger;

        /// <summary>Number of the last step in which the colliders touched each other.</summary>
        public int LastStep;
        public bool HasBegun;
    }

    /// <summary>The touches by the serial numbers of their colliders, the smaller number first.</summary>
    readonly Dictionary<(int, int), Touch> all = [];

    /// <summary>The touches in the order in which they began, which is also the order of the callbacks.</summary>
    readonly List<Touch> order = [];

    /// <summary>The touches that have ended in the last step. A field, so that it isn't created anew in each step.</summary>
    readonly List<Touch> ended = [];

    /// <summary>Touches that are over and can be used again.</summary>
    readonly Stack<Touch> spare = [];

    /// <summary>Whether the colliders didn't touch each other in the last step. A field, so that it isn't created anew in each step.</summary>
    readonly Predicate<Touch> isOver;
    int step;

    public Touches() => isOver = touch => touch.LastStep != step;

    /// <summary>Updates the touches after a physics step.</summary>
    public void Read(World physics, RoundTouches round)
    {
        step++;
        // The contacts form a ring. Its head isn't a contact itself.
        var head = physics.ContactList;
        for (var contact = head.Next; contact != head; contact = contact.Next)
            if (contact.IsTouching && contact.FixtureA.Tag is Collider a && contact.FixtureB.Tag is Collider b) See(a, b);
        foreach (var (a, b) in round.Touching) See(a, b);
    }

    void See(Collider a, Collider b)
    {
        if (a.Serial > b.Serial) (a, b) = (b, a);
        bool trigger = a.Trigger || b.Trigger;
        if (all.TryGetValue((a.Serial, b.Serial), out var touch) && touch.Trigger == trigger)
        {
            touch.LastStep = step;
            return;
        }
        // If Trigger has changed, the old touch ends with its own callback and a new one begins.
        touch = spare.TryPop(out var used) ? used : new Touch();
        touch.A = a;
        touch.B = b;
        touch.Trigger = trigger;
        touch.LastStep = step;
        touch.HasBegun = false;
        all[(a.Serial, b.Serial)] = touch;
        order.Add(touch);
    }

    /// <summary>Calls the callbacks: first for touches that have ended, then for new ones, then for those that last. Callbacks may destroy nodes.</summary>
    public void Report()
    {
        ended.Clear();
        foreach (var touch in order)
            if (isOver(touch)) ended.Add(touch);
        order.RemoveAll(isOver);
        foreach (var touch in ended) End(touch);
        foreach (var touch in order)
            if (!touch.HasBegun) Notify(touch, touch.Trigger ? Callbacks.TriggerEnter : Callbacks.Hit);
        foreach (var touch in order)
            if (touch.HasBegun) Notify(touch, touch.Trigger ? Callbacks.TriggerStay : Callbacks.HitStay);
        foreach (var touch in order) touch.HasBegun = true;
        foreach (var touch in ended)
        {
            touch.A = null!;
            touch.B = null!;
            spare.Push(touch);
        }
    }

    void End(Touch touch)
    {
        var key = (touch.A.Serial, touch.B.Serial);
        // If the touch has ended because Trigger has changed, a new one has already taken its place.
        if (all.TryGetValue(key, out var current) && current == touch) all.Remove(key);
        Notify(touch, touch.Trigger ? Callbacks.TriggerLeave : Callbacks.HitEnd);
    }

    void Notify(Touch touch, Callbacks callback)
    {
        Notify(touch.A, touch.B, callback);
        Notify(touch.B, touch.A, callback);
    }

    void Notify(Collider to, Collider other, Callbacks callback)
    {
        if (!to.IsAlive()) return;
        // Read first, since a callback may disable the collider, which then has no body any more.
        var body = to.Solid?.Node;
        Notify(to.Node, other, callback);
        if (body != null && body != to.Node && body.IsAlive()) Notify(body, other, callback);
    }

    static void Notify(Node node, Collider other, Callbacks callback)
    {
        // By index, since a callback may add or remove components.
        var components = node.ComponentList;
        for (int i = 0; i < components.Count; i++)
            if (components[i].Overrides(callback)) components[i].Call(callback, other);
    }
}
