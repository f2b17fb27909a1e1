/*
 * Decides which components hear of a collision event, and calls them. The static Tell first asks
 * the collider's cached mask of wanted events and returns at once if the event's bit is missing.
 * That mask joins the masks of the component types on the collider's object and its body's object.
 * It is rebuilt when either object or the sum of their change counters differs from the last call.
 */
namespace Vostrane.Engine;

/// <summary>
/// Remembers, for one collider, which kinds of collision events any component wants to receive. Components on the collider's
/// own object and on its body's object count.
/// </summary>
sealed class Interests
{
    /// <summary>
    /// Shared by all colliders. Entries never expire, because a type's interfaces are fixed.
    /// </summary>
    static readonly Dictionary<Type, Meeting> known = [];

    GameObject? own;
    GameObject? holder;
    int changes = -1;
    Meeting meetings;

    public Meeting Of(Collider collider)
    {
        GameObject? bodyObject = collider.body?.owner;
        int now = collider.owner.componentChanges + (bodyObject?.componentChanges ?? 0);
        // The sum alone is not enough: after a move to another body, counters of 3 + 2 and 4 + 1
        // both give 5, so the objects are compared too.
        if (
            changes != now
            || !ReferenceEquals(own, collider.owner)
            || !ReferenceEquals(holder, bodyObject)
        )
        {
            (own, holder, changes) = (collider.owner, bodyObject, now);
            meetings = On(own) | (holder is null ? Meeting.None : On(holder));
        }
        return meetings;
    }

    static Meeting On(GameObject o)
    {
        Meeting all = Meeting.None;
        foreach (Component c in o.components)
            all |= Of(c.GetType());
        return all;
    }

    static Meeting Of(Type type)
    {
        if (known.TryGetValue(type, out Meeting all))
            return all;
        // After a failed lookup "all" holds its default, zero, and each call adds its bit if the
        // type has the interface.
        Add<IContactBegin>(Meeting.ContactBegin);
        Add<IContactStay>(Meeting.ContactStay);
        Add<IContactEnd>(Meeting.ContactEnd);
        Add<ITriggerEnter>(Meeting.TriggerEnter);
        Add<ITriggerStay>(Meeting.TriggerStay);
        Add<ITriggerExit>(Meeting.TriggerExit);
        return known[type] = all;

        void Add<T>(Meeting meeting)
        {
            if (type.IsAssignableTo(typeof(T)))
                all |= meeting;
        }
    }

    /// <summary>
    /// Notifies components of a collision event: first those on the collider's object, then those on its body's object.
    /// </summary>
    public static void Tell(Collider collider, Meeting meeting, Contact? contact, Collider other)
    {
        if ((collider.interests.Of(collider) & meeting) == 0)
            return;
        // Read before any handler runs, so a handler that changes the collider's body doesn't
        // change who receives this event.
        GameObject? holder = collider.body?.owner;
        Tell(collider.owner, meeting, contact, other);
        // A collider on the body's own object would otherwise be notified twice.
        if (holder is not null && !ReferenceEquals(holder, collider.owner))
            Tell(holder, meeting, contact, other);
    }

    static void Tell(GameObject o, Meeting meeting, Contact? contact, Collider other)
    {
        List<Component> components = o.components;
        // Handlers may add or remove components, which would make a foreach over the list throw.
        for (int i = 0; i < components.Count; i++)
        {
            Component c = components[i];
            // Tested just before each call, since an earlier handler may have destroyed this
            // component.
            if (!c.running || c.destroyed)
                continue;
            try
            {
                // The mask covers whole objects, so a single component may lack the interface and
                // is then passed over. Contact events need a contact that isn't null.
                switch (meeting)
                {
                    case Meeting.ContactBegin:
                        (c as IContactBegin)?.OnContactBegin(contact!);
                        break;
                    case Meeting.ContactStay:
                        (c as IContactStay)?.OnContactStay(contact!);
                        break;
                    case Meeting.ContactEnd:
                        (c as IContactEnd)?.OnContactEnd(contact!);
                        break;
                    case Meeting.TriggerEnter:
                        (c as ITriggerEnter)?.OnTriggerEnter(other);
                        break;
                    case Meeting.TriggerStay:
                        (c as ITriggerStay)?.OnTriggerStay(other);
                        break;
                    case Meeting.TriggerExit:
                        (c as ITriggerExit)?.OnTriggerExit(other);
                        break;
                }
            }
            catch (Exception e)
            {
                // A handler's exception ends here, so the remaining components are still notified.
                Log.Error($"{c.GetType().Name} on '{o.Name}'", e);
            }
        }
    }
}
