using Jitter2.Dynamics;

namespace Vostrane.Engine;

public sealed partial class RigidBody
{
    /// <summary>All solid colliders of the body, which the simulation handles as one object. Null if the body has none.</summary>
    [NotCopied]
    internal Bundle? bundle;

    /// <summary>
    /// When a body loses its last collider, its empty <see cref="Bundle"/> is kept here. If the body gets colliders again,
    /// the bundle is reused instead of allocating a new one.
    /// </summary>
    [NotCopied]
    Bundle? emptied;

    /// <summary>Triggers attached to the body. The box around all of them is <see cref="triggerBox"/>.</summary>
    [NotCopied]
    internal readonly List<Part> triggers = [];

    [NotCopied]
    internal Bounds triggerBox = Bounds.Empty;

    /// <summary>Whether any of the body's triggers detects other triggers as well as solid colliders.</summary>
    internal bool SensesTriggers
    {
        get
        {
            foreach (Part trigger in triggers)
                if (trigger.Owner.SensesTriggers)
                    return true;
            return false;
        }
    }

    [NotCopied]
    internal AskedTriggers asked;

    internal void Add(Part part)
    {
        asked.Known = 0;
        if (part.Owner.IsTrigger)
        {
            triggers.Add(part);
            if (triggers.Count == 1)
                Simulation.AddCarrier(this);
        }
        else if (bundle is null)
        {
            bundle = emptied ?? new Bundle(this);
            bundle.Add(part);
            raw!.AddShape(bundle, MassInertiaUpdateMode.Preserve);
            Simulation.SolidsChanged();
        }
        else
        {
            bundle.Add(part);
            Simulation.Reach(bundle);
        }
    }

    internal void Remove(Part part)
    {
        if (part.Owner.IsTrigger)
        {
            triggers.Remove(part);
            if (triggers.Count == 0)
                Simulation.RemoveCarrier(this);
            return;
        }
        bundle!.Remove(part);
        Simulation.ForgetContacts(raw!, part);
        if (bundle.Parts.Count > 0)
            return;
        raw!.RemoveShape(bundle, MassInertiaUpdateMode.Preserve);
        (emptied, bundle) = (bundle, null);
        Simulation.SolidsChanged();
    }

    internal void Moved(Part part)
    {
        asked.Known = 0;
        if (!part.Owner.IsTrigger && bundle!.Moved(part))
            Simulation.Reach(bundle);
    }

    internal void LocateTriggers()
    {
        Axes axes = new(rotation, position);
        triggerBox = Bounds.Empty;
        foreach (Part trigger in triggers)
            triggerBox.Include(axes.BoxOf(trigger));
    }
}
