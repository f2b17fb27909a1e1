namespace Vostrane.Game;

/// <summary>
/// Pool of models with physics bodies for one kind of tree, stone or sign. A tree that stands up again returns its model,
/// because making a new one takes longer than anything else in a physics step.
/// </summary>
sealed class FallingModels(DestructibleTree standing, bool isRock)
{
    readonly Stack<DestructibleTree> waiting = new();

    /// <summary>Template from which the models are copied; it never falls itself.</summary>
    DestructibleTree? pattern;

    /// <summary>Fills the pool up to <c>count</c> unused models, as children of <c>parent</c>.</summary>
    public void MakeReady(int count, GameObject parent)
    {
        pattern = pattern.Living() ?? Make(parent);
        while (waiting.Count < count)
            waiting.Push(Make(parent));
    }

    /// <summary>Takes a model from the pool. It is still inactive.</summary>
    public DestructibleTree Take(GameObject parent)
    {
        DestructibleTree model = waiting.Count > 0 ? waiting.Pop() : Make(parent);
        model.Object.SetParent(parent, false);
        return model;
    }

    public void GiveBack(DestructibleTree model)
    {
        model.Object.Active = false;
        waiting.Push(model);
    }

    DestructibleTree Make(GameObject parent)
    {
        DestructibleTree made = pattern == null ? MakePattern(parent) : Copy(pattern!, parent);
        foreach (Collider collider in made.Object.GetAllInChildren<Collider>(true))
            collider.MakeReady();
        return made;
    }

    static DestructibleTree Copy(DestructibleTree model, GameObject parent) =>
        model.Object.Copy(parent).Get<DestructibleTree>()!;

    DestructibleTree MakePattern(GameObject parent)
    {
        GameObject made = standing.Object.Copy(parent);
        made.Active = false;
        foreach (MeshRenderer renderer in made.GetAllInChildren<MeshRenderer>(true))
            (renderer.Visible, renderer.LeavesSightFree) = (true, true);
        made.Add<RigidBody>();
        DestructibleTree model = made.Get<DestructibleTree>()!;
        model.isClone = true;
        if (!isRock)
        {
            foreach (GameObject part in made.Tree())
                part.Layer = Layers.Trees;
            model.FindTrunks();
            // The ball joint ties the tree's foot to the ground until the joint breaks.
            made.Add<BallJoint>();
        }
        return model;
    }
}
