namespace Vostrane.Game;

/// <summary>The part of the wrap editor that moves, turns and resizes the selected layer with handles on the screen.</summary>
public sealed partial class WrapManager
{
    /// <summary>
    /// Distance in canvas units that a handle must be dragged to make the layer 2.7 times as large. Despite the name, this
    /// isn't a number of units per metre. <see cref="Smallest"/> and <see cref="Largest"/> are the limits of a layer's size
    /// in metres.
    /// </summary>
    const float UnitsPerMetre = 200;

    /// <summary>Distance in canvas units from the middle of the screen at which the camera follows the selected layer.</summary>
    const float FromMiddle = 180;

    const float Smallest = 0.05f;
    const float Largest = 12;

    /// <summary>Invisible object on the vehicle with the position, rotation and size of the selected layer.</summary>
    GameObject? PRSInput;

    PlacingFrame gizmo = null!;
    DragArea posDragger = null!;
    DragRotate rotDragger = null!;
    DragResize sizeDragger = null!;
    DragResize widthDragger = null!;

    /// <summary>True if the layer's position and size are locked, so that it can only be turned.</summary>
    bool gizmoLocked;
    Toggle GizmoLock = null!;

    /// <summary>
    /// The point on the vehicle at which the camera looks; it follows the selected layer smoothly. When the player taps
    /// another point on the vehicle, Viewpoint.wrapHitPos stores it, and the layer moves there.
    /// </summary>
    Vector3 focus;
    float lastTurn;
    Vector3 lastSize;
    Vector3 lastWidth;

    /// <summary>Screen position in pixels to which the player drags the layer; null if he doesn't.</summary>
    Vector2? wanted;

    /// <summary>Point in the world to which the player moves the layer by a button; null if he doesn't.</summary>
    Vector3? next;

    void TakeUp(WrapLayerInfo layer)
    {
        if (PRSInput == null || Wrapper is not { } wrapper || UIManager.GetInstance() is not { } ui)
            return;
        PRSInput!.Parent = wrapper.Object;
        PRSInput.LocalPosition = layer.localPosition;
        PRSInput.LocalRotation = Quaternion.Normalize(layer.localRotation);
        PRSInput.LocalScale = layer.localScale;
        if (mmcc != null && mmcc!.cameraOrthoMode != layer.OrthoMode)
            mmcc.SetOrthoMode((int)layer.OrthoMode);
        // Turns the camera to look straight at the layer. The camera angles saved with the layer can't be used, because the
        // vehicle may have faced another way when they were saved.
        Vector3 look = PRSInput.Forward;
        bool isSteep = MathF.Abs(look.Y) > 0.98f;
        Vector3 turn = Angles.FromRotation(
            Angles.LookRotation(look, isSteep ? wrapper.Object.Forward : Vector3.UnitY)
        );
        ui.Viewpoint.Face(turn.Y, Angles.Difference(0, turn.X));
        (focus, ui.Viewpoint.wrapHitPos, ui.Viewpoint.hasWrapHitPos) = (
            PRSInput.Position,
            PRSInput.Position,
            true
        );
        lastTurn = rotDragger.outputEulerAngles.Z;
        (lastSize, lastWidth) = (sizeDragger.outputSize, widthDragger.outputSize);
        ComeNear(layer);
    }

    /// <summary>Moves the camera closer to a small layer, which its handles would otherwise cover.</summary>
    void ComeNear(WrapLayerInfo layer) => ZoomCamera(layer.localScale.x < 1 ? 0.7f : 0);

    /// <summary>Places a new picture or text of the wrap on the vehicle's paint, at the point that the camera looks at.</summary>
    public void PlaceInView(WrapLayerInfo layer)
    {
        if (PRSInput == null || Wrapper is not { } wrapper || Camera.Main is not { } camera)
            return;
        PRSInput!.Parent = wrapper.Object;
        float size = UsualSize(layer.wrapCategory);
        PRSInput.LocalScale = new Vector3(size, size, 1);
        PRSInput.Rotation = camera.Rotation;
        middleOfSide = MiddleOfPaint(camera, static _ => false);
        freePlace = MiddleOfPaint(camera, place => IsTaken(place, camera)) ?? middleOfSide;
        PRSInput.Position = UsualPlace(layer.wrapCategory);
        Record(layer);
        RecordView(layer);
        // If the camera looks at the vehicle from the side, the layer is mirrored to the other side.
        layer.mirror =
            MathF.Abs(Vector3.Dot(camera.Object.Forward, currentVehicleInfo!.Object.Right)) > 0.8f;
        layer.mirrorFlip = layer.mirror && IsRead(layer.wrapCategory);
    }

    /// <summary>
    /// Places for the newest layer: in the middle of the side that the camera saw, and beside the stickers that are there already.
    /// </summary>
    Vector3? middleOfSide;
    Vector3? freePlace;

    /// <summary>The place of a new layer: stripes, camouflage and flames lie in the middle, a sticker where none is yet.</summary>
    Vector3 UsualPlace(int category) =>
        (UsualSize(category) > StickerSize ? middleOfSide : freePlace)
        ?? currentVehicleInfo!.Size.Middle;

    /// <summary>Whether a new sticker at this place would lie on another one. Larger layers may lie below stickers.</summary>
    bool IsTaken(Vector3 place, Camera camera)
    {
        // Pictures seldom fill their whole square.
        const float part = 0.8f;
        return Layers.Exists(layer =>
            layer.localScale.x <= 2 * StickerSize
            && (Covers(layer, Vector3.One) || layer.mirror && Covers(layer, new(-1, 1, 1)))
        );

        bool Covers(WrapLayerInfo layer, Vector3 side)
        {
            GameObject wrapper = Wrapper!.Object;
            Vector3 look = Vector3.Transform(Vector3.UnitZ, layer.localRotation) * side;
            Vector3 away = place - wrapper.TransformPoint(layer.localPosition * side);
            away -= Vector3.Dot(away, camera.Object.Forward) * camera.Object.Forward;
            return Vector3.Dot(wrapper.TransformDirection(look), camera.Object.Forward) > 0.5f
                && away.Length() < part * (layer.localScale.x + StickerSize) / 2;
        }
    }

    /// <summary>
    /// The middle of the free paint that the camera sees: on a vehicle's side that of a door, however high the body is. Looks up and
    /// down for the longest stretch of paint, first in the vehicle's middle, then further and further beside it, until one is found
    /// that is wide enough for a picture. Null if all paint is taken.
    /// </summary>
    Vector3? MiddleOfPaint(Camera camera, Func<Vector3, bool> isTaken)
    {
        const float step = 0.1f;
        VehicleSize size = currentVehicleInfo!.Size;
        float height = currentVehicleInfo.Object.InverseTransformPoint(size.Middle).Y;
        Vector3 middle = currentVehicleInfo.Object.TransformPoint(new Vector3(0, height, 0));
        int rows = (int)(size.Dimensions.Y / 2 / step) + 1;
        (Vector3? best, int most) = (null, 0);
        float[] asides = [0, 0.3f, -0.3f, 0.6f, -0.6f, 0.9f, -0.9f, 1.2f, -1.2f, 1.5f, -1.5f];
        foreach (float aside in asides)
        {
            List<Vector3> stretch = [];
            (Vector3 here, int longest) = (middle, 0);
            for (int row = -rows; row <= rows; row++)
            {
                bool isPaint = IsPaint(aside, row * step, out Vector3 point) && !isTaken(point);
                if (
                    !isPaint
                    || stretch.Count > 0
                        && (
                            IsBehind(point, stretch[^1], camera)
                            || IsBehind(stretch[^1], point, camera)
                        )
                )
                    stretch.Clear();
                if (isPaint)
                    stretch.Add(point);
                if (stretch.Count > longest)
                    (here, longest) = (stretch[stretch.Count / 2], stretch.Count);
            }
            if (longest > most)
                (best, most) = (here, longest);
            float up = Vector3.Dot(here - middle, camera.Object.Up);
            if (
                longest * step >= 0.4f
                && IsPaint(aside - 0.2f, up - 0.15f, out _)
                && IsPaint(aside + 0.2f, up - 0.15f, out _)
                && IsPaint(aside - 0.2f, up + 0.15f, out _)
                && IsPaint(aside + 0.2f, up + 0.15f, out _)
            )
                return here;
        }
        return best;

        bool IsPaint(float right, float up, out Vector3 point) =>
            FindPaint(
                middle + right * camera.Object.Right + up * camera.Object.Up,
                camera,
                out point
            );
    }

    /// <summary>Finds the paint that the camera sees at a point, before or behind it.</summary>
    bool FindPaint(Vector3 place, Camera camera, out Vector3 point)
    {
        Vector3 seen = camera.WorldToScreen(place);
        (Vector3 from, Vector3 way) = camera.ScreenRay(new Vector2(seen.X, seen.Y));
        return MeshCast.Hit(currentVehicleInfo!.Materials.paintableRenderers, from, way, out point);
    }

    /// <summary>Whether a point lies so far behind another that there is a gap before it, such as a window.</summary>
    static bool IsBehind(Vector3 point, Vector3 other, Camera camera) =>
        Vector3.Dot(point - other, camera.Object.Forward) > 0.3f;

    /// <summary>
    /// Width of a new layer in metres: stripes and camouflage cover the whole side, flames half of it, all else fits on a
    /// door.
    /// </summary>
    float UsualSize(int category) =>
        CategoryName(category) switch
        {
            "WrapStripes" or "WrapCamouflage" => 1.05f * currentVehicleInfo!.Size.Dimensions.Z,
            "WrapFlames" => 0.5f * currentVehicleInfo!.Size.Dimensions.Z,
            _ => StickerSize,
        };

    /// <summary>Width in metres of a new picture or text that fits on a door.</summary>
    const float StickerSize = 0.6f;

    /// <summary>Whether the category contains text or numbers, which must not be mirrored.</summary>
    static bool IsRead(int category) =>
        category == WrapLayerInfo.TextCategory || CategoryName(category) == "WrapNumbers";

    static string? CategoryName(int category) =>
        WrapResourcePathContainer.All.spritePathGroups.ElementAtOrDefault(category)?.name;

    /// <summary>
    /// Saves the edited position, rotation and size to a layer, and also the camera's view of it unless the layer is locked.
    /// </summary>
    void Record(WrapLayerInfo layer)
    {
        layer.Place(PRSInput!.LocalPosition, PRSInput.LocalRotation, PRSInput.LocalScale);
        if (!gizmoLocked)
            RecordView(layer);
    }

    void RecordView(WrapLayerInfo layer)
    {
        if (UIManager.GetInstance() is not { } ui || mmcc == null)
            return;
        layer.RememberView(
            PRSInput!.LocalPosition,
            ui.Viewpoint.camXrotation,
            ui.Viewpoint.camYrotation,
            mmcc!.cameraOrthoMode
        );
    }

    /// <summary>
    /// Stores the position, rotation and size that the player has set with the handles in the selected layer, and updates the
    /// vehicle.
    /// </summary>
    void RefreshCurrentLayer() => Change(Record);

    protected override void OnFrame()
    {
        bool inHand = wrapMode && currentLayer is not null && PRSInput != null && Layers.Count > 0;
        gizmo.Object.Active = inHand;
        if (!inHand || Camera.Main is not { } camera || UIManager.GetInstance() is not { } ui)
            return;
        bool wasInMotion = Wrapper!.isInMotion;
        bool isInMotion = Wrapper.isInMotion = posDragger.IsHeld || guidedFor > 0;
        if (FollowHandles(camera, ui) || wasInMotion && !isInMotion)
            RefreshCurrentLayer();
        // The camera follows the layer only when that leaves the middle of the screen, so that the player sees where he has moved it
        // to. While it is being dragged, the layer would move under the pointer.
        bool isAside = (gizmo.Middle - gizmo.Area.Rect.Centre).Length() > FromMiddle;
        if (!posDragger.IsHeld && isAside)
            focus = Vector3.Lerp(focus, PRSInput!.Position, 1 - MathF.Exp(-6 * Clock.RealDelta));
        (ui.Viewpoint.wrapHitPos, ui.Viewpoint.hasWrapHitPos) = (focus, true);
        ShowFrame(camera);
    }

    /// <summary>
    /// Moves, turns and resizes the layer as the player drags its handles, or moves it to a point that he has tapped. Returns
    /// true if anything has changed.
    /// </summary>
    bool FollowHandles(Camera camera, UIManager ui)
    {
        float turn = Angles.Difference(lastTurn, rotDragger.outputEulerAngles.Z);
        Vector3 size = sizeDragger.outputSize - lastSize;
        Vector3 width = widthDragger.outputSize - lastWidth;
        lastTurn = rotDragger.outputEulerAngles.Z;
        (lastSize, lastWidth) = (sizeDragger.outputSize, widthDragger.outputSize);
        bool moved = turn != 0;
        if (moved)
            Roll(turn);
        if (gizmoLocked)
            return moved;
        if (size != Vector3.Zero)
        {
            // The direction from the layer's middle to the handle. Dragging the handle this way enlarges the layer, dragging
            // it back makes the layer smaller.
            Vector2 out_ = Vector2.Normalize(gizmo.SizeHandle - gizmo.Middle);
            float by = MathF.Exp((size.X * out_.X - size.Y * out_.Y) / UnitsPerMetre);
            Resize(by, by);
            moved = true;
        }
        if (width != Vector3.Zero)
        {
            Vector2 out_ = Vector2.Normalize(gizmo.WidthHandle - gizmo.Middle);
            Resize(MathF.Exp((width.X * out_.X - width.Y * out_.Y) / UnitsPerMetre), 1);
            moved = true;
        }
        if (wanted is { } pixel)
        {
            wanted = null;
            (Vector3 from, Vector3 way) = camera.ScreenRay(pixel);
            moved |=
                MeshCast.Hit(
                    currentVehicleInfo!.Materials.paintableRenderers,
                    from,
                    way,
                    out Vector3 at
                ) && PutAt(at, camera);
        }
        else if (next is { } place)
        {
            next = null;
            moved |= StepTo(place, camera);
        }
        else if (Vector3.Distance(ui.Viewpoint.wrapHitPos, focus) > 0.01f)
            moved |= PutAt(ui.Viewpoint.wrapHitPos, camera);
        return moved;
    }

    /// <summary>
    /// Moves the layer to another point on the vehicle, facing the camera. Its rotation on the screen stays the same.
    /// </summary>
    bool PutAt(Vector3 place, Camera camera)
    {
        float turn = TurnSeenBy(camera);
        PRSInput!.Position = place;
        PRSInput.Rotation = camera.Rotation * Angles.ToRotation(0, 0, turn);
        return true;
    }

    float TurnSeenBy(Camera camera)
    {
        Vector3 right = PRSInput!.Right;
        return MathF.Atan2(
                Vector3.Dot(right, camera.Object.Up),
                Vector3.Dot(right, camera.Object.Right)
            ) * Angles.ToDegrees;
    }

    void Roll(float degrees) => PRSInput!.LocalRotation *= Angles.ToRotation(0, 0, degrees);

    void Resize(float across, float up)
    {
        Vector3 scale = PRSInput!.LocalScale;
        PRSInput.LocalScale = new Vector3(
            Math.Clamp(scale.X * across, Smallest, Largest),
            Math.Clamp(scale.Y * up, Smallest, Largest),
            1
        );
    }

    /// <summary>Drags the layer over the paint to the pointer.</summary>
    void DragTo(Vector2 at)
    {
        if (!gizmoLocked)
            wanted = at * (gizmo.Area.Canvas is { } canvas ? canvas.UnitPixels : 1);
    }

    void ShowFrame(Camera camera)
    {
        gizmo.IsGuided = IsGuided;
        gizmo.Turn = TurnSeenBy(camera);
        gizmo.Middle = OnCanvas(PRSInput!.Position);
        Vector2 half = Wrapper!.ShapeOf(currentLayer!) / 2;
        for (int i = 0; i < 4; i++)
        {
            Vector3 corner = new(i is 1 or 2 ? half.X : -half.X, i < 2 ? half.Y : -half.Y, 0);
            gizmo.Corners[i] = OnCanvas(PRSInput.TransformPoint(corner));
        }
        Put(rotDragger.Object, gizmo.Middle);
        Put(posDragger.Object, gizmo.Middle);
        Put(sizeDragger.Object, gizmo.SizeHandle);
        Put(widthDragger.Object, gizmo.WidthHandle);

        Vector2 OnCanvas(Vector3 point)
        {
            Vector3 seen = camera.WorldToScreen(point);
            float unit = gizmo.Area.Canvas is { } canvas ? canvas.UnitPixels : 1;
            return new Vector2(seen.X, seen.Y) / unit;
        }

        static void Put(GameObject handle, Vector2 at)
        {
            RectArea area = handle.Get<RectArea>()!;
            area.Offset = new Vector2(MathF.Round(at.X), MathF.Round(at.Y));
        }
    }

    /// <summary>Moves the layer a little over the paint, as seen from the camera, for players without a mouse.</summary>
    public void Nudge(int right, int up)
    {
        const float step = 0.05f;
        if (gizmoLocked || currentLayer is null || Camera.Main is not { } camera)
            return;
        next = PRSInput!.Position + step * (right * camera.Object.Right + up * camera.Object.Up);
    }

    /// <summary>The control that had the focus before keys moved the layer. It gets the focus back afterwards.</summary>
    Selectable? left;

    /// <summary>Seconds for which the layer has been moved in one go by keys or the gamepad's stick.</summary>
    float guidedFor;

    /// <summary>Whether arrow keys or the gamepad's stick move the layer itself, not the focus.</summary>
    public bool IsGuided => posDragger.HasFocus;

    /// <summary>Whether there is a layer that keys could move.</summary>
    public bool CanGuide => wrapMode && currentLayer is not null && !gizmoLocked;

    /// <summary>Lets arrow keys and the gamepad's stick move the layer until the player confirms its place.</summary>
    public void BeginGuiding()
    {
        left = Interface.Focused;
        posDragger.Focus();
    }

    /// <summary>
    /// Moves the layer over the paint while a direction is held, and faster after a moment. The keys that turn pages elsewhere
    /// change its size.
    /// </summary>
    void Guide()
    {
        const float growth = 0.8f;
        if (
            !CanGuide
            || Camera.Main is not { } camera
            || endKeys.Any(Input.Pressed)
            || endButtons.Any(Input.Pressed)
        )
        {
            guidedFor = 0;
            if (left != null && Interface.CanReach(left!))
                left!.Focus();
            else
                decalSelector.Focus();
            return;
        }
        int size =
            Held(Key.PageUp, PadButton.RightShoulder) - Held(Key.PageDown, PadButton.LeftShoulder);
        if (size != 0)
            Enlarge(MathF.Exp(size * growth * Clock.RealDelta));
        Vector2 way = HeldWay();
        guidedFor = way == Vector2.Zero ? 0 : guidedFor + Clock.RealDelta;
        if (guidedFor > 0)
        {
            Vector2 step = SpeedAfter(guidedFor) * Clock.RealDelta * way;
            next = PRSInput!.Position + step.X * camera.Object.Right + step.Y * camera.Object.Up;
        }
    }

    static readonly Key[] endKeys = [Key.Enter, Key.Space, Key.Escape, Key.M];
    static readonly PadButton[] endButtons = [PadButton.South, PadButton.East, PadButton.West];

    /// <summary>Metres per second at which a held direction moves the layer: slow at first, to place it precisely.</summary>
    static float SpeedAfter(float seconds) => Math.Clamp(1.5f * seconds, 0.25f, 1.5f);

    /// <summary>The direction of arrow keys, direction buttons or left stick, at most 1 long; y is up.</summary>
    static Vector2 HeldWay()
    {
        Vector2 stick = new(Input.Axis(PadAxis.LeftX), Input.Axis(PadAxis.LeftY));
        Vector2 way = new(
            Held(Key.Right, PadButton.Right) - Held(Key.Left, PadButton.Left),
            Held(Key.Up, PadButton.Up) - Held(Key.Down, PadButton.Down)
        );
        if (stick.Length() > 0.2f)
            way += stick;
        return way.Length() > 1 ? Vector2.Normalize(way) : way;
    }

    static int Held(Key key, PadButton button) => Input.Held(key) || Input.Held(button) ? 1 : 0;

    /// <summary>
    /// Moves the layer to the paint at a point. Over a window or another gap it goes on as if there were paint, up to the
    /// vehicle's ends.
    /// </summary>
    bool StepTo(Vector3 place, Camera camera)
    {
        if (FindPaint(place, camera, out Vector3 paint) && !IsBehind(paint, place, camera))
            return PutAt(paint, camera);
        Vector3 middle = currentVehicleInfo!.Size.Middle;
        bool isOnWayBack =
            Vector3.Distance(place, middle) < Vector3.Distance(PRSInput!.Position, middle);
        return (isOnWayBack || IsBesideBody(place)) && PutAt(place, camera);
    }

    bool IsBesideBody(Vector3 place) =>
        currentVehicleInfo!
            .Size.BodyBounds.Grown(0.2f)
            .Contains(currentVehicleInfo.Object.InverseTransformPoint(place));

    void Enlarge(float by)
    {
        if (gizmoLocked || currentLayer is null)
            return;
        Resize(by, by);
        RefreshCurrentLayer();
    }

    /// <summary>Turns the layer by 45 degrees.</summary>
    public void RotateButton(bool clockwise)
    {
        if (PRSInput == null || currentLayer is null)
            return;
        Roll(clockwise ? -45 : 45);
        RefreshCurrentLayer();
    }

    /// <summary>
    /// Turns the selected layer of the wrap so that the camera sees it level or, if vert is true, turned by 90 degrees.
    /// </summary>
    void RotateSnapButton(bool vert)
    {
        if (PRSInput == null || currentLayer is null || Camera.Main is not { } camera)
            return;
        Roll((vert ? 90 : 0) - TurnSeenBy(camera));
        RefreshCurrentLayer();
    }

    void ToggleGizmoLock(bool state)
    {
        gizmoLocked = gizmo.IsLocked = state;
        GizmoLock.SetSilently(state);
        posDragger.Interactable = !state;
    }
}
